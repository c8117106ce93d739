export interface SwipePoint {
  x: number
  y: number
  /** In milliseconds. */
  time: number
}

/** A quick way to the right that begins at the left edge: a phone's gesture for going back. Lengths are px. */
export const isEdgeSwipe = (start: SwipePoint, end: SwipePoint): boolean =>
  start.x <= 26 && end.x - start.x >= 82 && Math.abs(end.y - start.y) <= 56 && end.time - start.time <= 850

/** Call the result to stop watching. */
export function watchEdgeSwipe(onSwipe: () => void): () => void {
  let start: SwipePoint | undefined
  const pointOf = ({ changedTouches: [{ clientX: x, clientY: y }] }: TouchEvent) => ({
    x: x - document.body.getBoundingClientRect().left, // the app's column stands in the middle of a wide screen
    y,
    time: Date.now(),
  })
  const watching = new AbortController()
  const options = { capture: true, passive: true, signal: watching.signal }
  const begin = (event: TouchEvent) => {
    start = event.touches.length === 1 ? pointOf(event) : undefined
  }
  const end = (event: TouchEvent) => {
    if (start && isEdgeSwipe(start, pointOf(event))) onSwipe()
    start = undefined
  }
  document.addEventListener('touchstart', begin, options)
  document.addEventListener('touchend', end, options)
  document.addEventListener('touchcancel', () => (start = undefined), options)
  return () => watching.abort()
}
