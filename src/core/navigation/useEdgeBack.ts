import { onBeforeUnmount } from 'vue'
import { watchEdgeSwipe } from '@/platform/edgeSwipe'
import { currentPagePath, getOpenPages, redirectPage } from './navigation'
import { entryPage } from './pageRegistry'

/** For the tab pages: behind the only open page lies nothing to go back to, so the gesture leads home. */
export function useEdgeBack(): void {
  const stop = watchEdgeSwipe(() => {
    if (getOpenPages().length === 1 && currentPagePath() !== entryPage) redirectPage(entryPage)
  })
  onBeforeUnmount(stop)
}
