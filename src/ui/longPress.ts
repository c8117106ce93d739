import { onBeforeUnmount, onMounted, type ShallowRef } from 'vue'

const holdTime = 700
const maxMove = 10

/** Tells on what a finger rests, within this element. For a mouse and a keyboard it is what asks for a menu there. */
export function useLongPress(
  element: Readonly<ShallowRef<HTMLElement | null>>,
  onHold: (target: Element) => void,
): void {
  const listening = new AbortController()
  let timer: ReturnType<typeof setTimeout> | undefined
  let start = { x: 0, y: 0 }
  let wasHeld = false
  let isTouched = false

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
    isTouched = true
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
  function leave() {
    cancel()
    isTouched = false
  }
  /** The finger that leaves would press what has opened under it. */
  function end(event: TouchEvent) {
    leave()
    if (wasHeld) event.preventDefault()
  }
  /** Under a finger, the browser's own menu would come first and take the touch away. Text fields need theirs. */
  function replaceMenu(event: Event) {
    const target = event.target as Element
    const isAskedFor = !isTouched && !target.closest('input, textarea')
    if (timer || isAskedFor) event.preventDefault()
    if (isAskedFor) onHold(target)
  }

  onMounted(() => {
    const options = { passive: true, signal: listening.signal }
    element.value?.addEventListener('touchstart', begin, options)
    element.value?.addEventListener('touchmove', move, options)
    element.value?.addEventListener('touchend', end, { signal: listening.signal })
    element.value?.addEventListener('touchcancel', leave, options)
    element.value?.addEventListener('contextmenu', replaceMenu, { signal: listening.signal })
  })
  onBeforeUnmount(() => {
    cancel()
    listening.abort()
  })
}
