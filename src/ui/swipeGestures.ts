import type { PlayerGesture } from './AppWebVideo.vue'

export type Point = Pick<PlayerGesture, 'x' | 'y'>

export interface GestureListener {
  /** How far the finger has pulled the film down; 0 when it lets go. */
  drag(distance: number): void
  /** 1 leads to the next film. */
  swipe(step: 1 | -1): void
  tap?(): void
  doubleTap?(point: Point): void
  mayHold?(): boolean
  hold?(isHeld: boolean): void
}

/** Milliseconds. */
const [doubleTapWithin, holdAfter, quietAfterMove, longestFlick, wheelRest] = [280, 480, 350, 1200, 200]
/** Pixels: what a resting finger may wander, a flick, and a pull that counts however slow it is. */
const [slack, shortestFlick, shortestPull] = [10, 40, 200]

/** Tells swipes, taps, double taps and holds from one another. */
export function createGestureReader(listener: GestureListener) {
  let touch: (Point & { at: number; hasMoved: boolean; isHeld: boolean }) | undefined
  let holdTimer: ReturnType<typeof setTimeout> | undefined
  let tapTimer: ReturnType<typeof setTimeout> | undefined
  let quietUntil = 0

  function forgetTap(): void {
    clearTimeout(tapTimer)
    tapTimer = undefined
  }

  function letGo(): void {
    clearTimeout(holdTimer)
    if (touch?.isHeld) listener.hold?.(false)
    if (touch?.hasMoved) listener.drag(0)
    touch = undefined
  }

  function cancel(): void {
    forgetTap()
    letGo()
  }

  function start({ x, y }: Point): void {
    letGo()
    const begun = { x, y, at: Date.now(), hasMoved: false, isHeld: false }
    touch = begun
    if (!listener.mayHold?.()) return
    holdTimer = setTimeout(() => {
      forgetTap()
      begun.isHeld = true
      listener.hold?.(true)
    }, holdAfter)
  }

  function move({ x, y }: Point): void {
    if (!touch) return
    touch.hasMoved ||= Math.max(Math.abs(x - touch.x), Math.abs(y - touch.y)) > slack
    if (!touch.hasMoved) return
    clearTimeout(holdTimer)
    forgetTap()
    if (!touch.isHeld) listener.drag(y - touch.y)
  }

  function end(point: Point): void {
    move(point)
    if (!touch) return
    const { x, y, at, hasMoved, isHeld } = touch
    letGo()
    if (!hasMoved && !isHeld) {
      tap(point)
      return
    }
    quietUntil = Date.now() + quietAfterMove
    const [across, along] = [Math.abs(point.x - x), Math.abs(point.y - y)]
    const needed = Date.now() - at <= longestFlick ? shortestFlick : shortestPull
    if (along >= needed && along > 1.2 * across) listener.swipe(point.y < y ? 1 : -1)
  }

  function tap(point: Point): void {
    if (Date.now() < quietUntil) return
    if (tapTimer) {
      forgetTap()
      listener.doubleTap?.(point)
      return
    }
    tapTimer = setTimeout(() => {
      forgetTap()
      listener.tap?.()
    }, doubleTapWithin)
  }

  const steps = { start, move, end, cancel }
  const read = ({ phase, x, y }: Omit<PlayerGesture, 'gestureId'>) => steps[phase]({ x, y })

  /** Buttons keep their touches to themselves. */
  function readPointer(phase: PlayerGesture['phase'], event: PointerEvent): void {
    if (phase === 'start') {
      if ((event.target as Element).closest('button')) return void cancel()
      ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
    }
    read({ phase, x: event.clientX, y: event.clientY })
  }

  // One turn of a wheel sends many events: only the first after a rest is a swipe.
  let lastWheelAt = 0
  function readWheel({ deltaY, timeStamp }: WheelEvent): void {
    if (deltaY && timeStamp - lastWheelAt > wheelRest) listener.swipe(deltaY > 0 ? 1 : -1)
    lastWheelAt = timeStamp
  }

  /** For `v-bind` of the element that is swiped. */
  const stageListeners = {
    onPointerdown: (event: PointerEvent) => readPointer('start', event),
    onPointermove: (event: PointerEvent) => readPointer('move', event),
    onPointerup: (event: PointerEvent) => readPointer('end', event),
    onPointercancel: (event: PointerEvent) => readPointer('cancel', event),
    onWheel: readWheel,
  }
  return { cancel, read, stageListeners }
}
