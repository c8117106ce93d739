const findScroller = (inside: Element) => inside.closest('.page-scroller')

const isCalm = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** Scrolls the page on which the element stands to so many pixels from its top. */
export function scrollPageTo(inside: Element, top: number, behavior: ScrollBehavior = 'smooth'): void {
  findScroller(inside)?.scrollTo({ top: Math.max(0, top), behavior: isCalm() ? 'instant' : behavior })
}

/** Scrolls its page until the element begins so many pixels below the top of the screen. */
export function showInPage(element: Element, below: number, behavior?: ScrollBehavior): void {
  const scrolled = findScroller(element)?.scrollTop ?? 0
  scrollPageTo(element, scrolled + element.getBoundingClientRect().top - below, behavior)
}
