import { onBeforeUnmount } from 'vue'
import { getOpenPages, goBack, redirectPage, useIsOnTop } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'
import { onPageShow } from '@/platform/pageStack/hooks'
import { hostEnded } from './hostEnded'

/**
 * Leaves a host's page of a live that is over: for the page below when that broadcasts it, else for the summary. A
 * page that is covered waits until it is on top again.
 */
export function useLeaveEndedLive(roomId: string, isBroadcasting: boolean): () => void {
  const isOnTop = useIsOnTop()
  const hasBroadcaster = isBroadcasting && getOpenPages().length > 1
  let isOver = false
  let isLeaving = false

  function leaveIfOver() {
    if (!isOver || isLeaving || !isOnTop()) return
    isLeaving = true
    if (hasBroadcaster) goBack()
    else redirectPage(path`/pkg-live/end/index?id=${roomId}`)
  }

  onPageShow(leaveIfOver)
  // That page answers with a navigation of its own, for which it must be on top again.
  onBeforeUnmount(() => isOver && hasBroadcaster && setTimeout(() => hostEnded.emit(roomId), 80))

  return () => {
    isOver = true
    leaveIfOver()
  }
}
