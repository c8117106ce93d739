import { onBeforeUnmount, onMounted, type ShallowRef } from 'vue'

const holdTime = 700
const maxMove = 10

/** Tells on what a finger rests, within this element. */
export function useLongPress(
  element: Readonly<ShallowRef<HTMLElement | null>>,
  onHold: (target: Element) => void,
): void {
  const listening = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  let start = { x: 0, y: 0 }
  let wasHeld = false

  const pointOf = ({ touches, changedTouches }: TouchEvent) => {
    const { clientX: x = 0, clientY: y = 0 } = touches[0] ?? changedTouches[0] ?? {}
    return { x, y }
  }
  function cancel() {
    clearTimeout(timer)
    timer = undefined
  }

  function begin(event: TouchEvent) {
    cancel()
    start = pointOf(event)
    wasHeld = false
    timer = setTimeout(() => {
      timer = undefined
      wasHeld = true
      onHold(event.target as Element)
    }, holdTime)
  }
  function move(event: TouchEvent) {
    const { x, y } = pointOf(event)
    if (Math.abs(x - start.x) > maxMove || Math.abs(y - start.y) > maxMove) cancel()
  }
  /** The finger that leaves would press what has opened under it. */
  function end(event: TouchEvent) {
    cancel()
    if (wasHeld) event.preventDefault()
  }
  /** The browser's own menu would come first, and take the touch away. */
  function keepMenuAway(event: Event) {
    if (timer) event.preventDefault()
  }

  onMounted(() => {
    const options = { passive: true, signal: listening.signal }
    element.value?.addEventListener('touchstart', begin, options)
    element.value?.addEventListener('touchmove', move, options)
    element.value?.addEventListener('touchend', end, { signal: listening.signal })
    element.value?.addEventListener('touchcancel', cancel, options)
    element.value?.addEventListener('contextmenu', keepMenuAway, { signal: listening.signal })
  })
  onBeforeUnmount(() => {
    cancel()
    listening.abort()
  })
}
