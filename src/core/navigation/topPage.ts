import { watch } from 'vue'
import { getNetworkType } from '@/platform/network'
import type { PageLoader, PageStack } from '@/platform/pageStack/stack'
import { appName, type PagePath, pageAttributes, preloadRules } from './pageRegistry'

/** Names the window after the page on top, and fetches the code of the pages that people open from there. */
export function followTopPage(stack: PageStack, pages: Record<string, PageLoader>): void {
  watch(
    () => stack.pages.value.at(-1)?.path,
    (path = '') => {
      document.title = pageAttributes[path as PagePath]?.titleText ?? appName
      if (getNetworkType() !== 'wifi') return
      const packages = preloadRules[`/${path}`] ?? []
      for (const page in pages) if (packages.includes(page.split('/')[0])) pages[page]().catch(() => {})
    },
  )
}
