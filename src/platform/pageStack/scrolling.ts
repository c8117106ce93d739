import { prefersCalm } from '@/platform/motion'

const findScroller = (inside: Element) => inside.closest('.page-scroller')

/** Scrolls the page on which the element stands to so many pixels from its top. */
export function scrollPageTo(inside: Element, top: number, behavior: ScrollBehavior = 'smooth'): void {
  findScroller(inside)?.scrollTo({ top: Math.max(0, top), behavior: prefersCalm() ? 'instant' : behavior })
}

/** Scrolls its page until the element begins so many pixels below the top of the screen. */
export function showInPage(element: Element, below: number, behavior?: ScrollBehavior): void {
  const scrolled = findScroller(element)?.scrollTop ?? 0
  scrollPageTo(element, scrolled + element.getBoundingClientRect().top - below, behavior)
}

/**
 * Tells how much of its page lies above and below the screen, in pixels: at once, and whenever the page is scrolled or
 * the element changes its size. A covered page tells nothing. The result stops it.
 */
export function watchPlaceInPage(element: Element, tell: (above: number, below: number) => void): () => void {
  const scroller = findScroller(element)
  if (!scroller) return () => {}
  const look = () => {
    const { scrollTop, scrollHeight, clientHeight } = scroller
    if (clientHeight) tell(scrollTop, Math.max(0, scrollHeight - clientHeight - scrollTop))
  }
  const observer = new ResizeObserver(look)
  observer.observe(scroller)
  observer.observe(element)
  scroller.addEventListener('scroll', look, { passive: true })
  return () => {
    observer.disconnect()
    scroller.removeEventListener('scroll', look)
  }
}
