const focusableSelector = [
  'button:not([disabled])',
  'a[href]',
  ...['input', 'textarea', 'select'].map((field) => `${field}:not([disabled])`),
  ...['button', 'link', 'radio'].map((role) => `[role="${role}"]:not([aria-disabled="true"])`),
  '[tabindex]:not([tabindex="-1"])',
].join()

/** The text field in which the last thing was typed, with nothing pressed since. */
let typedInto: EventTarget | null = null
const followTyping = (event: Event) => {
  if (event instanceof InputEvent) typedInto = event.target
  else if (!(event instanceof KeyboardEvent) || event.key === 'Enter') typedInto = null
}
for (const kind of ['input', 'click', 'keydown']) document.addEventListener(kind, followTyping, true)

/** Whoever is in the middle of a text keeps the focus, whatever opens meanwhile. */
export const isTyping = () => typedInto !== null && typedInto === document.activeElement

const readSettle = () =>
  Number.parseFloat(getComputedStyle(document.documentElement).getPropertyValue('--settle')) * 1000

/** The last press of Enter or the space bar, with no other key since. */
let pressed: KeyboardEvent | undefined
/** Like the second of two quick taps, a second press was not meant for what the first has opened or uncovered. */
function holdSecondPress(event: KeyboardEvent) {
  if (!['Enter', ' '].includes(event.key)) pressed = undefined
  else if (
    pressed &&
    pressed.target !== event.target &&
    (event.repeat || event.timeStamp - pressed.timeStamp < readSettle())
  ) {
    event.preventDefault()
    event.stopImmediatePropagation()
  } else pressed = event
}
addEventListener('keydown', holdSecondPress, true)

let lastTap: { button: Element | null; x: number; y: number } | undefined
/**
 * When a record leaves its list, the next one's button lies under the finger: no second quick tap presses it. Buttons
 * beside each other are meant, however quickly they are tapped.
 */
function holdSecondTap(event: MouseEvent) {
  const { clientX: x, clientY: y } = event
  const button = (event.target as Element).closest('button, a, [role="button"], [role="link"]')
  const last = lastTap
  lastTap = { button, x, y }
  if (event.detail < 2 || !button || !last || button === last.button) return
  if (Math.hypot(x - last.x, y - last.y) > 24) return
  event.preventDefault()
  event.stopImmediatePropagation()
}
addEventListener('click', holdSecondTap, true)

export const listFocusableElements = (container: Element) =>
  [...container.querySelectorAll<HTMLElement>(focusableSelector)].filter(
    (element) => element.ariaHidden !== 'true',
  )

export const focus = (element?: HTMLElement | null) => element?.focus({ preventScroll: true })

/** The first thing in it that takes the focus, or else itself. */
export const focusInto = (container: HTMLElement) => focus(listFocusableElements(container)[0] ?? container)

/**
 * Call it before what has the focus is removed, and its result after: the focus then goes to what has taken its place.
 */
export function passFocusOn(): () => void {
  const around: { parent: Element; place: number }[] = []
  for (let element = document.activeElement; element?.parentElement; element = element.parentElement)
    around.push({
      parent: element.parentElement,
      place: [...element.parentElement.children].indexOf(element),
    })
  return () => {
    if (document.activeElement !== document.body) return
    const { parent, place = 0 } = around.find(({ parent }) => parent.isConnected) ?? {}
    const heir = parent?.children[place] ?? parent?.lastElementChild
    if (heir instanceof HTMLElement) focusInto(heir)
  }
}

/** For a press of Tab: goes round in the container instead of leaving it. */
export function keepTabInside(event: KeyboardEvent, container: HTMLElement): void {
  const elements = listFocusableElements(container)
  const [first, last] = [elements[0] ?? container, elements.at(-1) ?? container]
  const [edge, next] = event.shiftKey ? [first, last] : [last, first]
  const active = document.activeElement
  if (active !== edge && elements.includes(active as HTMLElement)) return
  event.preventDefault()
  focus(next)
}
