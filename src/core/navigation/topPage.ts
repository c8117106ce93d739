import { watch } from 'vue'
import { whenIdle } from '@/platform/idle'
import { getNetworkType } from '@/platform/network'
import type { PageLoader, PageStack } from '@/platform/pageStack/stack'
import { appName, type PagePath, pageAttributes, preloadRules } from './pageRegistry'

/** Names the window after the page on top, and fetches the code of the pages that people open from there. */
export function followTopPage(stack: PageStack, pages: Record<string, PageLoader>): void {
  const topPath = () => stack.pages.value.at(-1)?.path ?? ''

  /** One page after the other, in the pauses of the page on top, and only as long as that stays on top. */
  async function fetchAhead(from: string): Promise<void> {
    const packages = preloadRules[`/${from}`] ?? []
    for (const path of Object.keys(pages).filter((path) => packages.includes(path.split('/')[0]))) {
      await whenIdle()
      if (topPath() !== from || getNetworkType() !== 'wifi') return
      await pages[path]().catch(() => {})
    }
  }

  watch(topPath, (path) => {
    document.title = pageAttributes[path as PagePath]?.titleText ?? appName
    // The browser is idle, too, while a page waits for its content.
    if (getNetworkType() === 'wifi') setTimeout(fetchAhead, 1500, path)
  })
}
