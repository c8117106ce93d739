import { sendRequest } from '@/platform/http'
import type { RaiseRtcEvent } from '@/platform/native/rtcPlugin'
import { createPollLoop, type IsValid } from '@/platform/pollLoop'
import { createUuid } from '@/platform/uuid'
import { connectPeer, type Peer, type Tracks } from './peer'
import { type OwnReport, type PeerReport, signatureHeader } from './roomReports'

const reportPause = 700
const timeout = 10_000
/** Longer than a page needs to learn by itself that its seat or its live has ended. */
const lostAfter = 5000

export interface RoomAccess {
  serviceUrl: string
  signature: string
}

interface RoomOptions {
  getOwnTracks(): Tracks
  raise: RaiseRtcEvent
  /** What comes from the others has changed. */
  onChange(): void
}

/** Is in the real-time room until it is left: one connection to each other person there, agreed through the server. */
export function enterBrowserRoom(
  { serviceUrl, signature }: RoomAccess,
  { getOwnTracks, raise, onChange }: RoomOptions,
) {
  const headers = { 'Content-Type': 'application/json', [signatureHeader]: signature }
  const peers = new Map<string, Peer>()
  /** Those whose picture the page has been told of. */
  const pictured = new Set<Peer>()
  let visit = createUuid()
  let state: 'entering' | 'connected' | 'lost' = 'entering'
  let failingSince: number | undefined

  function announcePictures() {
    for (const peer of peers.values()) {
      if (peer.hasVideo() === pictured.has(peer)) continue
      if (!pictured.delete(peer)) pictured.add(peer)
      raise('onUserVideoAvailable', peer.userId, peer.hasVideo())
    }
    onChange()
  }

  function meet(reports: PeerReport[]) {
    for (const [theirs, peer] of peers) {
      if (reports.some((one) => one.visit === theirs)) continue
      peer.close()
      peers.delete(theirs)
      pictured.delete(peer)
      raise('onRemoteUserLeaveRoom', peer.userId)
    }
    for (const report of reports) {
      const peer = peers.get(report.visit) ?? connectPeer(report, visit < report.visit, announcePictures)
      peers.set(report.visit, peer)
      peer.update(report)
    }
    announcePictures()
  }

  function beginAnew() {
    meet([])
    visit = createUuid()
  }

  function noteFailure(refusal?: number) {
    failingSince ??= Date.now()
    if (refusal) beginAnew()
    if (state === 'entering' && refusal) {
      loop.stop()
      raise('onEnterRoom', -refusal)
    } else if (state === 'connected' && Date.now() - failingSince >= lostAfter) {
      state = 'lost'
      beginAnew()
      raise('onConnectionLost')
    }
  }

  async function report(isValid: IsValid) {
    if ([...peers.values()].some((peer) => peer.hasFailed())) beginAnew()
    const body: OwnReport = {
      visit,
      hasVideo: Boolean(getOwnTracks().video?.enabled),
      descriptions: Object.fromEntries([...peers].map(([theirs, peer]) => [theirs, peer.describe()])),
    }
    const request = { url: `${serviceUrl}/report`, method: 'POST', headers, body, timeout }
    const { status, data } = await sendRequest(request).catch(() => ({ status: 0, data: undefined }))
    if (!isValid()) return
    if (status !== 200) return noteFailure(status === 403 ? status : undefined)
    failingSince = undefined
    const before = state
    state = 'connected'
    if (before === 'entering') raise('onEnterRoom', 1)
    if (before === 'lost') raise('onConnectionRecovery')
    if (isValid()) meet(Object(data).data)
  }

  const loop = createPollLoop(report, () => reportPause)
  loop.start()

  return {
    listPeers: () => [...peers.values()],
    leave(): void {
      loop.dispose()
      for (const peer of peers.values()) peer.close()
      peers.clear()
      sendRequest({ url: `${serviceUrl}/leave`, method: 'POST', headers, keepalive: true }).catch(() => {})
    },
  }
}
