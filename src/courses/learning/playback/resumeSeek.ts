import { clampSeekTarget, type FilmState, isNear } from './film'

const mostSeeks = 2
const pauseBetweenSeeks = 1000

/**
 * Brings the film to where it stopped last time. Until it reports from there the resume is pending, and nothing may be
 * saved: a film that begins at 0 would wipe the place.
 */
export function createResumeSeek(start: number, film: FilmState, seek: (seconds: number) => void) {
  let isPending = start > 0
  let knowsDuration = false
  let seeks = 0
  let last: { target: number; at: number } | undefined

  const keepInside = (seconds: number) =>
    clampSeekTarget(Math.min(seconds, film.duration - 0.5), film.duration)

  function applyResumeSeek() {
    if (!isPending || !film.isPlaying || !knowsDuration || seeks >= mostSeeks) return
    const target = keepInside(last?.target ?? start)
    if (target === undefined || (last && Date.now() - last.at < pauseBetweenSeeks)) return
    seeks++
    last = { target, at: Date.now() }
    seek(target)
  }

  return {
    applyResumeSeek,
    isPending: () => isPending,

    /** The film's own word on its length, in place of the server's. */
    takeDuration(duration: number) {
      if (!Number.isFinite(duration) || duration <= 0) return
      film.duration = duration
      knowsDuration = true
    },

    /** After each time report. */
    check() {
      const expected = last?.target ?? (knowsDuration ? keepInside(start) : undefined) ?? start
      if (isNear(film.position, expected)) isPending = false
      else applyResumeSeek()
    },

    giveUp() {
      isPending = false
    },
  }
}
