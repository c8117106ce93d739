import type { PeerReport } from './roomReports'
import { createTrackPlayer } from './trackPlayer'

/** What one person sends. */
export interface Tracks {
  audio?: MediaStreamTrack
  video?: MediaStreamTrack
}

const kinds = ['audio', 'video'] as const

/**
 * The connection to one other person in the room, who is heard as long as it lasts. It always has a line for sound and
 * one for a picture, so that opening or changing a device needs no new offer.
 */
export function connectPeer(first: PeerReport, makesOffer: boolean, onChange: () => void) {
  const connection = new RTCPeerConnection()
  const speaker = createTrackPlayer('audio')
  const received: Tracks = {}
  let report = first
  let hasFailed = false
  let hasHeard = false

  function fail() {
    hasFailed = true
  }

  async function offer() {
    for (const kind of kinds) connection.addTransceiver(kind)
    await connection.setLocalDescription()
  }

  async function hear(sdp: string) {
    hasHeard = true
    await connection.setRemoteDescription({ type: makesOffer ? 'answer' : 'offer', sdp })
    if (makesOffer) return
    for (const line of connection.getTransceivers()) line.direction = 'sendrecv'
    await connection.setLocalDescription()
  }

  connection.ontrack = ({ track }) => {
    received[track.kind as keyof Tracks] = track
    if (received.audio) received.audio.enabled = !report.isSilenced
    speaker.play(received.audio)
    onChange()
  }
  if (makesOffer) offer().catch(fail)

  return {
    userId: first.userId,
    received,
    hasVideo: () => report.hasVideo && Boolean(received.video),
    hasFailed: () => hasFailed || connection.connectionState === 'failed',
    /** Complete with all addresses, as no single one is sent behind it. */
    describe: () =>
      connection.iceGatheringState === 'complete' ? connection.localDescription?.sdp : undefined,
    update(newest: PeerReport): void {
      report = newest
      if (received.audio) received.audio.enabled = !report.isSilenced
      if (report.description && !hasHeard) hear(report.description).catch(fail)
    },
    send(own: Tracks): void {
      for (const { sender, receiver } of connection.getTransceivers()) {
        const track = own[receiver.track.kind as keyof Tracks] ?? null
        if (sender.track !== track) sender.replaceTrack(track).catch(fail)
      }
    },
    close(): void {
      connection.close()
      speaker.remove()
    },
  }
}

export type Peer = ReturnType<typeof connectPeer>
