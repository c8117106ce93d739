import { ref } from 'vue'
import {
  type CircleNotification,
  type CircleUnreadCounts,
  findWayOn,
  noUnread,
} from '@/circles/notices/circleNotification'
import { circleNotificationApi } from '@/circles/notices/circleNotificationApi'
import { navigate } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { usePagedList } from '@/core/page/usePagedList'
import { useTicket } from '@/core/page/useTicket'
import { useAccountChange } from '@/core/session/useAccountChange'

export function useCircleNotifications() {
  const category = ref('ALL')
  const unread = ref<CircleUnreadCounts>({ ...noUnread })
  const clearCounts = () => (unread.value = { ...noUnread })
  useAccountChange(clearCounts)

  const takeTicket = useTicket()
  const notifications = usePagedList<CircleNotification>({
    needsAccount: true,
    endsBy: 'total',
    idOf: ({ id }) => id,
    getParams: () => ({ category: category.value }),
    async fetcher({ page, pageSize }) {
      const isValid = takeTicket()
      const answer = await circleNotificationApi.list(
        category.value === 'ALL' ? undefined : category.value,
        page,
        pageSize,
      )
      if (isValid()) unread.value = answer.unread
      return answer
    },
  })

  function open(notification: CircleNotification): void {
    if (!notification.isRead) {
      notification.isRead = true
      for (const key of ['ALL', notification.category]) if (unread.value[key] > 0) unread.value[key]--
      circleNotificationApi.markRead(notification.id).catch(notifications.refresh)
    }
    const wayOn = findWayOn(notification)
    if (wayOn) navigate(wayOn.address)
  }

  const { busy: isMarking, run } = useAction()
  async function markAllRead(): Promise<void> {
    if (!unread.value.ALL) return
    if (!(await run(circleNotificationApi.markAllRead, { done: '已全部标为已读', fallback: '操作失败' })))
      return
    for (const notification of notifications.list.value) notification.isRead = true
    clearCounts()
  }

  return { category, unread, notifications, open, isMarking, markAllRead }
}
