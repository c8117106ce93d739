import { onShareToChat, onShareToTimeline } from '@/platform/pageStack/hooks'
import { type ShareTarget, useShareActions } from './share'

/** What is passed on when the page itself is shared. */
export function sharePageAs(target: () => ShareTarget): void {
  const { toAppMessage, toTimeline } = useShareActions()
  onShareToChat(() => toAppMessage(target()))
  onShareToTimeline(() => toTimeline(target()))
}
