import { onScopeDispose, ref } from 'vue'
import { formatRunningTime, formatSeconds } from '@/core/format'

/** 59:59, then 01:00:00. */
export const formatSessionClock = (seconds: number) =>
  (seconds < 3600 ? formatSeconds : formatRunningTime)(seconds)

/** Whole seconds since now. They are read from the clock, as timers stand still while a phone sleeps. */
export function useElapsedSeconds() {
  const start = Date.now()
  const seconds = ref(0)
  const timer = setInterval(
    () => (seconds.value = Math.max(0, Math.round((Date.now() - start) / 1000))),
    1000,
  )
  onScopeDispose(() => clearInterval(timer))
  return seconds
}
