import { type MaybeRefOrGetter, nextTick, onBeforeUnmount, toValue, watch } from 'vue'
import { isCovered, overlayOpened } from '@/platform/backPress'
import { focus, focusInto, isTyping, keepTabInside, passFocusOn } from '@/platform/focus'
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
  /** Otherwise what stands in its place by now. */
  focusHeir: () => void
}

/** The open overlays of all pages, the newest last. */
const overlayStack: Overlay[] = []

const findContainer = ({ options: { focusContainerSelector: selector } }: Overlay) =>
  selector ? document.querySelector<HTMLElement>(selector) : null

/** An overlay of a page that lies under another page waits there. */
const topOverlay = () => overlayStack.filter((overlay) => !findContainer(overlay)?.closest('[hidden]')).at(-1)

function focusInside(overlay: Overlay): void {
  const container = findContainer(overlay)
  if (!container) return
  const { initialFocusSelector } = overlay.options
  const chosen = initialFocusSelector && container.querySelector<HTMLElement>(initialFocusSelector)
  if (chosen) focus(chosen)
  else focusInto(container)
}

function onKeyDown(event: KeyboardEvent): void {
  if (isCovered()) return // by a question, which takes the keys itself
  const overlay = topOverlay()
  if (event.key === 'Escape' && overlay?.options.onEscape) {
    event.preventDefault()
    event.stopPropagation()
    overlay.options.onEscape()
  }
  const container = overlay && findContainer(overlay)
  if (event.key === 'Tab' && container) keepTabInside(event, container)
}

function push(overlay: Overlay): void {
  if (!overlayStack.length) document.addEventListener('keydown', onKeyDown, true)
  overlayStack.push(overlay)
  overlayOpened.emit()
  void nextTick().then(() => {
    if (overlay === topOverlay() && !isTyping()) focusInside(overlay)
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
    else overlay.focusHeir()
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
        focusHeir: passFocusOn(),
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
