import { onScopeDispose, ref } from 'vue'
import { apiBasePath, requestTimeoutMs, speechOrigin } from '@/core/config/buildSettings'
import { path } from '@/core/server/path'
import { createAudioPlayer } from '@/platform/audio'
import { downloadFile } from '@/platform/http'

const retryDelays = [350, 700]
/** From asking for a sentence to its first sound. */
const patience = 20_000

function speechAddress(text: string, speed: number, isRetry: boolean): string {
  const rate = `${Math.round(100 * (speed - 1))}%`
  const query = path`text=${text}&voice=yunxi&rate=${rate}&emotion=poetry&emotionIntensity=110&segmentRate=2`
  return `${speechOrigin}${apiBasePath}/tts/synthesize?${query}${isRetry ? `&retry=${Date.now()}` : ''}`
}

/** One try at one sentence. */
interface Attempt {
  download: AbortController
  /** Once it has come. */
  file?: string
  fail(): void
}

/** Speaks one sentence at a time: fetches it, plays it, and tries twice more before it gives up. */
export function useVoice(tell: { onSpoken(): void; onGiveUp(): void; onInterrupted(): void }) {
  const player = createAudioPlayer()
  const isSounding = ref(false)
  let attempt: Attempt | undefined
  /** Whichever is awaited: the end of the download, the first sound, or the next try. */
  let timers: ReturnType<typeof setTimeout>[] = []

  function clearTimers(): void {
    for (const timer of timers) clearTimeout(timer)
    timers = []
  }

  /** Nothing that was begun is heard of again. */
  function hush(): void {
    clearTimers()
    attempt?.download.abort()
    if (attempt?.file) {
      player.pause()
      URL.revokeObjectURL(attempt.file)
    }
    attempt = undefined
    isSounding.value = false
  }

  async function speak(text: string, speed: number, retries = 0): Promise<void> {
    hush()
    const own: Attempt = {
      download: new AbortController(),
      fail() {
        if (attempt !== own) return
        hush()
        if (retries === retryDelays.length) tell.onGiveUp()
        else timers = [setTimeout(() => speak(text, speed, retries + 1), retryDelays[retries])]
      },
    }
    attempt = own
    timers = [setTimeout(() => own.download.abort(), requestTimeoutMs), setTimeout(own.fail, patience)]

    const sound = await downloadFile(speechAddress(text, speed, retries > 0), own.download.signal).catch(
      () => {},
    )
    if (attempt !== own) return
    if (!sound?.size) return own.fail()
    own.file = URL.createObjectURL(sound)
    player.play(own.file)
  }

  // Before the file has come, the player speaks only of the silence that has unlocked it.
  const whileSpeaking = (act: () => void) => () => attempt?.file && act()
  player.started.on(
    whileSpeaking(() => {
      clearTimers()
      isSounding.value = true
    }),
  )
  player.ended.on(whileSpeaking(tell.onSpoken))
  player.failed.on(whileSpeaking(() => attempt?.fail()))
  player.interrupted.on(tell.onInterrupted)

  onScopeDispose(() => {
    hush()
    player.destroy()
  })

  return { isSounding, speak, hush, unlock: player.unlock }
}
