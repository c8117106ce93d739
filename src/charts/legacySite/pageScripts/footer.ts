/** The box of an item of the old site's own footer, such as 客服. */
export function footerAnchor(label: string): DOMRect | undefined {
  const widest = Math.max(140, innerWidth / 3)
  const hasLabel = (element: Element) =>
    element.textContent?.replace(/[\uE000-\uF8FF\uFFFC\s]/g, '') === label
  const isSmall = ({ width, height }: DOMRect) => width > 0 && width < widest && height > 0 && height <= 100
  const isAtFoot = ({ top, bottom }: DOMRect) =>
    top > innerHeight * 0.6 && bottom >= innerHeight - 100 && bottom <= innerHeight + 1

  /** The label's icon lies beside it, in an element around both. */
  function findBox(element: Element): DOMRect {
    let box = element.getBoundingClientRect()
    let outer = element.parentElement
    for (let level = 0; level < 3 && outer && hasLabel(outer); level++) {
      if (isSmall(outer.getBoundingClientRect())) box = outer.getBoundingClientRect()
      outer = outer.parentElement
    }
    return box
  }

  return [...document.querySelectorAll('a, button, li, span, p, div, td, th')]
    .slice(-1500)
    .filter((element) => hasLabel(element) && !element.closest('#vexo-paipan-actions'))
    .map(findBox)
    .filter((box) => isSmall(box) && isAtFoot(box))
    .sort((one, other) => one.top - other.top)[0]
}
