import { createUuid } from '@/platform/uuid'
import type { RoomAccess } from './browserRoom'
import { createMixer } from './mixer'
import { signatureHeader } from './roomReports'

const recording = {
  mimeType: 'video/mp4;codecs=avc1,opus',
  /** Each key frame begins a segment of the viewers' stream. */
  videoKeyFrameIntervalDuration: 1000,
  videoBitsPerSecond: 600_000,
}
const pieceLength = 500
const timeout = 10_000
const retryPause = 2000

export const canBroadcast = (): boolean => MediaRecorder.isTypeSupported(recording.mimeType)

/** Records the room and posts the pieces in order. Once one is lost the rest of its take is of no use, and a new take begins. */
export function startBroadcast({ serviceUrl, signature }: RoomAccess) {
  const mixer = createMixer()
  let recorder: MediaRecorder | undefined
  let retry: ReturnType<typeof setTimeout> | undefined

  function endTake() {
    if (recorder?.state === 'recording') recorder.stop()
    recorder = undefined
  }

  function beginTake() {
    const url = `${serviceUrl}/takes/${createUuid()}`
    const mine = new MediaRecorder(mixer.mixed, recording)
    let queue = Promise.resolve()

    function giveUp() {
      if (recorder !== mine) return
      endTake()
      retry = setTimeout(beginTake, retryPause)
    }

    async function post(body: Blob) {
      if (recorder !== mine || !body.size) return
      const headers = { [signatureHeader]: signature }
      const answer = await fetch(url, { method: 'POST', headers, body, signal: AbortSignal.timeout(timeout) })
      await answer.text()
      if (!answer.ok) giveUp()
    }

    mine.ondataavailable = ({ data }) => {
      queue = queue.then(() => post(data)).catch(giveUp)
    }
    mine.onerror = giveUp
    recorder = mine
    mine.start(pieceLength)
  }

  beginTake()
  return {
    mix: mixer.mix,
    stop(): void {
      clearTimeout(retry)
      endTake()
      mixer.close()
    },
  }
}
