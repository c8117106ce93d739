/** What the film has last said of itself. Times are seconds. */
export interface FilmState {
  position: number
  duration: number
  isPlaying: boolean
  hasStarted: boolean
  hasFailed: boolean
}

/** Native players count milliseconds in 32 bits. */
const furthestSeek = 2_147_483

/** Whole seconds within the film; undefined while its length is not known. */
export function clampSeekTarget(seconds: number, duration: number): number | undefined {
  if (!Number.isFinite(seconds) || !Number.isFinite(duration) || duration <= 0) return undefined
  return Math.floor(Math.max(0, Math.min(seconds, duration, furthestSeek)))
}

/** A film lands on a frame of its own choosing. */
export const isNear = (seconds: number, target: number) => Math.abs(seconds - target) <= 1.5
