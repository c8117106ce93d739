import type { footerAnchor } from './footer'
import type { PageActions } from './pageActions'

/** 首页 and 分享: over the document's own footer items where it has them, else in a bar; a compass keeps its room. */
export function installButtons(
  actions: PageActions,
  findAnchor: typeof footerAnchor,
  publicToolList: string,
): void {
  const { body } = document
  if (!body || document.getElementById('vexo-paipan-actions')) return

  function isToolList(): boolean {
    const query = new URLSearchParams(location.search)
    const isGuide =
      /guide\.php$/i.test(location.pathname) && query.get('mod') === 'index' && query.get('act') === 'vexo'
    const isInSight = (label: string) =>
      [...body.querySelectorAll('*')].some(
        (one) => one.textContent?.trim() === label && one.getBoundingClientRect().width,
      )
    return (
      isGuide ||
      /vexoApp\.php$/i.test(location.pathname) ||
      ['八字排盘', '奇门遁甲', '电子罗盘'].every(isInSight)
    )
  }

  function createButton(id: string, label: string, name: string, icon: string, act: () => void): HTMLElement {
    const button = Object.assign(document.createElement('button'), { id, type: 'button' })
    button.setAttribute('aria-label', name)
    button.innerHTML = `<svg width="18" height="18" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round"><path d="${icon}"/></svg>${label}`
    button.addEventListener('click', (event) => {
      event.preventDefault()
      event.stopPropagation()
      act()
    })
    return button
  }

  const home = createButton(
    'vexo-paipan-home',
    '首页',
    '返回墨灯首页',
    'M4 10.5 12 4l8 6.5V20h-5v-6H9v6H4z',
    () => actions.openVexoAction('home'),
  )
  const share = createButton(
    'vexo-paipan-share',
    '分享',
    '分享当前排盘结果',
    'M12 15V3M8 7l4-4 4 4M5 12v8h14v-8',
    () =>
      actions.openLegacyShare('page', {
        title: document.title || '排盘结果',
        path: isToolList() ? publicToolList : location.href,
      }),
  )
  const bar = Object.assign(document.createElement('div'), { id: 'vexo-paipan-actions' })
  bar.append(home, share)
  body.append(bar)

  function place(button: HTMLElement, where?: string): void {
    button.style.cssText = where
      ? `position: fixed; ${where}; display: flex; flex-direction: column; align-items: center; justify-content: center; gap: 2px; margin: 0; padding: 0; border: 0; border-radius: 0; background: #fff; color: #38312b; font: 11px/1.2 sans-serif; pointer-events: auto`
      : 'display: none'
  }
  const over = (box?: DOMRect) =>
    box && `left: ${box.left}px; top: ${box.top}px; width: ${box.width}px; height: ${box.height}px`

  /** The body's own spacing, for as long as the bar adds to it. */
  let ownSpacing: string | undefined

  function keepRoom(hasBar: boolean): void {
    if (hasBar && ownSpacing === undefined) {
      ownSpacing = body.style.paddingBottom
      body.style.paddingBottom = `calc(${getComputedStyle(body).paddingBottom} + 44px)`
    } else if (!hasBar && ownSpacing !== undefined) {
      body.style.paddingBottom = ownSpacing
      ownSpacing = undefined
    }
  }

  let isDue = false

  function layOut(): void {
    isDue = false
    const [service, ownShare] = [findAnchor('客服'), findAnchor('分享')]
    const hasBar = !service && !ownShare && typeof window.compassChange !== 'function'
    bar.style.cssText = `position: fixed; left: 0; right: 0; bottom: 0; z-index: 2147483646; pointer-events: none; ${hasBar ? 'height: 44px; background: #fff; box-shadow: 0 -1px #e8e3db' : 'height: 0'}`
    place(home, hasBar ? 'left: 0; bottom: 0; width: 50%; height: 44px' : over(service))
    place(share, hasBar ? 'right: 0; bottom: 0; width: 50%; height: 44px' : over(ownShare))
    keepRoom(hasBar)
  }

  function layOutSoon(): void {
    if (!isDue) requestAnimationFrame(layOut)
    isDue = true
  }

  layOut()
  addEventListener('resize', layOutSoon)
  addEventListener('scroll', layOutSoon, true)
  new MutationObserver(layOutSoon).observe(body, { childList: true, subtree: true })
}
