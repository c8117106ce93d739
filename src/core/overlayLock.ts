import { type MaybeRefOrGetter, nextTick, onBeforeUnmount, toValue, watch } from 'vue'
import { onBackPress } from '@/platform/pageStack/hooks'

export interface OverlayOptions {
  /** Escape or the back key was pressed while this overlay is on top. */
  onEscape?: () => void
  /** The panel that keeps the focus. */
  focusContainerSelector?: string
  /** Otherwise the first element of the panel that takes the focus. */
  initialFocusSelector?: string
}

interface Overlay {
  options: OverlayOptions
  /** Had the focus before, and gets it back. */
  restoreTarget: HTMLElement | null
}

/** The open overlays of all pages, the newest last. */
const overlayStack: Overlay[] = []

const focusableSelector = [
  'button:not([disabled])',
  'a[href]',
  ...['input', 'textarea', 'select'].map((field) => `${field}:not([disabled])`),
  ...['button', 'link', 'radio'].map((role) => `[role="${role}"]:not([aria-disabled="true"])`),
  '[tabindex]:not([tabindex="-1"])',
].join()

const findLastElement = (selector?: string) =>
  selector ? [...document.querySelectorAll<HTMLElement>(selector)].at(-1) : undefined

const findContainer = ({ options }: Overlay) => findLastElement(options.focusContainerSelector)

const listFocusableElements = (container: HTMLElement) =>
  [...container.querySelectorAll<HTMLElement>(focusableSelector)].filter(
    (element) => element.ariaHidden !== 'true',
  )

/** An overlay of a page that lies under another page waits there. */
const topOverlay = () => overlayStack.filter((overlay) => !findContainer(overlay)?.closest('[hidden]')).at(-1)

const focus = (element?: HTMLElement | null) => element?.focus({ preventScroll: true })

function focusInside(overlay: Overlay): void {
  const container = findContainer(overlay)
  focus(
    findLastElement(overlay.options.initialFocusSelector) ??
      (container && (listFocusableElements(container)[0] ?? container)),
  )
}

function onKeyDown(event: KeyboardEvent): void {
  const overlay = topOverlay()
  if (event.key === 'Escape' && overlay?.options.onEscape) {
    event.preventDefault()
    event.stopPropagation()
    overlay.options.onEscape()
  }
  const container = overlay && findContainer(overlay)
  if (event.key !== 'Tab' || !container) return
  const elements = listFocusableElements(container)
  const [first, last] = [elements[0] ?? container, elements.at(-1) ?? container]
  const [edge, next] = event.shiftKey ? [first, last] : [last, first]
  const active = document.activeElement
  if (active !== edge && elements.includes(active as HTMLElement)) return
  event.preventDefault()
  focus(next)
}

function push(overlay: Overlay): void {
  if (!overlayStack.length) document.addEventListener('keydown', onKeyDown, true)
  overlayStack.push(overlay)
  void nextTick().then(() => {
    if (overlay === topOverlay()) focusInside(overlay)
  })
}

function release(overlay: Overlay): void {
  const wasOnTop = overlay === topOverlay()
  overlayStack.splice(overlayStack.indexOf(overlay), 1)
  if (!overlayStack.length) document.removeEventListener('keydown', onKeyDown, true)
  if (!wasOnTop) return
  void nextTick().then(() => {
    const below = topOverlay()
    if (overlay.restoreTarget?.isConnected) focus(overlay.restoreTarget)
    else if (below) focusInside(below)
  })
}

/**
 * While an overlay of the page is open, keys and focus belong to it: Tab stays inside, Escape and the back key close the
 * top one, and closing gives the focus back. AppOverlay does this for every sheet and dialog.
 */
export function useOverlayLock(isOpen: MaybeRefOrGetter<boolean>, options: OverlayOptions = {}): void {
  let overlay: Overlay | undefined

  function follow(open: boolean): void {
    if (open === Boolean(overlay)) return
    if (overlay) {
      release(overlay)
      overlay = undefined
    } else {
      const active = document.activeElement
      overlay = {
        options,
        restoreTarget: active instanceof HTMLElement && active !== document.body ? active : null,
      }
      push(overlay)
    }
  }
  watch(() => toValue(isOpen), follow, { immediate: true, flush: 'post' })
  onBeforeUnmount(() => follow(false))
  onBackPress(() => {
    if (!overlay || overlay !== topOverlay()) return false
    options.onEscape?.()
    return true
  })
}
