import { onScopeDispose } from 'vue'

const holdTime = 700
const maxMove = 10

/** A finger that rests on something. Listen on what holds all of it, and look at the target. */
export function useLongPress(onHold: (target: Element) => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let from = { x: 0, y: 0 }

  const pointOf = ({ touches, changedTouches }: TouchEvent) => {
    const { clientX: x = 0, clientY: y = 0 } = touches[0] ?? changedTouches[0] ?? {}
    return { x, y }
  }
  function cancel() {
    clearTimeout(timer)
    timer = undefined
  }
  onScopeDispose(cancel)

  return {
    start(event: TouchEvent) {
      cancel()
      from = pointOf(event)
      timer = setTimeout(() => {
        timer = undefined
        onHold(event.target as Element)
      }, holdTime)
    },
    move(event: TouchEvent) {
      const { x, y } = pointOf(event)
      if (timer && (Math.abs(x - from.x) > maxMove || Math.abs(y - from.y) > maxMove)) cancel()
    },
    cancel,
  }
}
