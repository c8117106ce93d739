import { onBeforeUnmount } from 'vue'
import { watchEdgeSwipe } from '@/platform/edgeSwipe'
import { getOpenPages, pressBack } from './navigation'
import { entryPage } from './pageRegistry'

/** For the tab pages: where one is the only open page, not every phone's own gesture leads on from it. */
export function useEdgeBack(): void {
  const stop = watchEdgeSwipe(() => {
    const [page, ...others] = getOpenPages()
    if (!others.length && `/${page.path}` !== entryPage) pressBack()
  })
  onBeforeUnmount(stop)
}
