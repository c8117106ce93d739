import { ref } from 'vue'
import { formatPlayTime } from '@/core/format'
import type { VideoControl } from '@/platform/videoControl'
import { clampSeekTarget, type FilmState, isNear } from './film'
import { type SeekOutcome, type SeekProbe, seekPatience } from './seekProbe'

export type SeekStep = -15 | 15

interface SeekRequest {
  target: number
  sent: boolean
}

const unconfirmedText = '未确认跳转，请稍后再试'

/** A step back or forward is only a request: it counts when the film reports from there. One is pending at a time. */
export function createUserSeek(film: FilmState, video: VideoControl, probe: SeekProbe) {
  const feedback = ref('')
  let pending: SeekRequest | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let lastReport: { seconds: number; at: number } | undefined

  function end(outcome: SeekOutcome, text = '') {
    probe.finish(outcome)
    clearTimeout(timer)
    pending = undefined
    feedback.value = text
  }

  function sendPendingSeek() {
    if (!pending || pending.sent) return
    pending.target = clampSeekTarget(pending.target, film.duration) ?? pending.target
    pending.sent = true
    feedback.value = '正在跳转…'
    timer = setTimeout(() => end('TIMEOUT', unconfirmedText), seekPatience)
    try {
      video.seek(pending.target)
      probe.returned()
      probe.inspect(video)
    } catch {
      probe.thrown()
      end('CALL_THROWN', '跳转失败，请稍后再试')
    }
  }

  function requestUserSeek(delta: SeekStep) {
    const { position, duration, isPlaying, hasStarted, hasFailed } = film
    const target = clampSeekTarget(position + delta, duration)
    if (pending || !hasStarted || hasFailed || target === undefined) return
    pending = { target, sent: false }
    if (!isPlaying) {
      feedback.value = `已选择 ${formatPlayTime(target)}，点击播放后跳转`
      return
    }
    const age = lastReport ? Date.now() - lastReport.at : -1
    probe.begin({
      controlSource: position,
      nativeSource: lastReport?.seconds ?? null,
      target,
      delta,
      duration,
      ageMs: age < 0 ? null : age,
      playing: true,
    })
    sendPendingSeek()
  }

  /** For each time report; true when this one confirms the pending seek. */
  function checkSeekConfirmation(seconds: number): boolean {
    lastReport = { seconds, at: Date.now() }
    probe.observe(seconds)
    if (!pending?.sent || !isNear(film.position, pending.target)) return false
    end('APP_CONFIRMED')
    return true
  }

  return {
    feedback,
    isPending: () => Boolean(pending),
    requestUserSeek,
    sendPendingSeek,
    checkSeekConfirmation,
    cancelPendingSeek: (outcome: SeekOutcome = 'CANCELLED') => end(outcome),
    overtakenByEnd: () => end('CANCELLED', unconfirmedText),
  }
}
