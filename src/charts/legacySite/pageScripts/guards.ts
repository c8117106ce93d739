import type { PageActions } from './pageActions'

/** Keeps the person on the old site and in one window. Call the result whenever the document has changed. */
export function installGuards({
  trustedLegacyUrl,
  openTrustedLegacyUrl,
  openVexoAction,
}: PageActions): () => void {
  const newWindow = '[target="_blank" i], [target="_new" i]'

  function refuse(event: Event): void {
    event.preventDefault()
    openVexoAction('unsupported')
  }

  function guardLink(event: MouseEvent): void {
    const link = (event.target as Element).closest?.('a')
    const href = link?.getAttribute('href')?.trim()
    if (!href || /^(#|(javascript|vexo|weixin|alipays|tel|mailto):)/i.test(href)) return
    if (!trustedLegacyUrl(href)) refuse(event)
    else if (link?.matches(newWindow)) {
      event.preventDefault()
      openTrustedLegacyUrl(href)
    }
  }

  function guardForm(event: SubmitEvent): void {
    const form = event.target as HTMLFormElement
    if (!trustedLegacyUrl(form.getAttribute('action') || location.href)) refuse(event)
    else if (form.matches(newWindow)) form.setAttribute('target', '_self')
  }

  let swipe: { x: number; y: number; inwards: number } | undefined

  function beginSwipe({ touches: [{ clientX: x, clientY: y }] }: TouchEvent): void {
    const inwards = Number(x <= 24) - Number(x >= innerWidth - 24)
    swipe = inwards ? { x, y, inwards } : undefined
  }

  function endSwipe({ changedTouches: [{ clientX, clientY }] }: TouchEvent): void {
    if (!swipe) return
    const way = (clientX - swipe.x) * swipe.inwards
    const isLevel = Math.abs(clientY - swipe.y) <= Math.max(48, way * 0.55)
    swipe = undefined
    if (way >= 80 && isLevel && history.length > 1) history.back()
  }

  function openHere(url?: unknown): Window {
    if (url && typeof url === 'string') openTrustedLegacyUrl(url)
    return window
  }

  document.addEventListener('click', guardLink, true)
  document.addEventListener('submit', guardForm, true)
  document.addEventListener('touchstart', beginSwipe, { capture: true, passive: true })
  document.addEventListener('touchend', endSwipe, { capture: true, passive: true })

  return () => {
    window.open = openHere
    for (const element of document.querySelectorAll(`:is(a, form):is(${newWindow})`))
      element.setAttribute('target', '_self')
  }
}
