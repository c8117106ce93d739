import { computed, ref } from 'vue'
import { notificationApi } from '@/account/activity/notificationApi'
import type { InboxNotification } from '@/account/activity/notifications'
import { navigate } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'

const categories = {
  all: { label: '全部', kinds: ['system', 'interaction', 'transaction', 'income'] },
  system: { label: '系统公告', kinds: ['system'] },
  interaction: { label: '互动', kinds: ['interaction'] },
  transaction: { label: '交易', kinds: ['transaction', 'income'] },
}
type Tab = keyof typeof categories

export function useNotifications() {
  const tab = ref<Tab>('all')
  const inbox = usePageContent(notificationApi.getNotifications, [], {
    needsAccount: true,
    once: true,
    keepOnFailure: true,
    isEmpty: (): boolean => !shown.value.length,
  })
  const listIn = (key: Tab) => inbox.value.filter(({ kind }) => categories[key].kinds.includes(kind))
  const countUnread = (key: Tab) => listIn(key).filter(({ isRead }) => !isRead).length
  const shown = computed(() => listIn(tab.value))
  const unread = computed(() => countUnread('all'))
  const tabs = computed(() =>
    (Object.keys(categories) as Tab[]).map((key) => ({
      key,
      label: categories[key].label,
      hasNews: key !== 'all' && countUnread(key) > 0,
    })),
  )

  /** Without an id, all of them. */
  function showAsRead(isRead: boolean, id?: string) {
    inbox.value = inbox.value.map((one) => (!id || one.id === id ? { ...one, isRead } : one))
  }

  const refreshing = useAction()
  async function fetchAgain() {
    if (inbox.error) await inbox.load()
    else inbox.value = await notificationApi.getNotifications()
  }
  const refresh = () => refreshing.run(fetchAgain, { fallback: '加载失败' })

  const marking = useAction()
  async function markAllRead() {
    const texts = { done: '已全部标记为已读', fallback: '操作失败' }
    if (await marking.run(notificationApi.markAllNotificationsRead, texts)) showAsRead(true)
  }

  const takeTicket = useTicket()
  async function open({ id, isRead, link }: InboxNotification) {
    const isValid = takeTicket()
    if (!isRead) {
      showAsRead(true, id)
      await notificationApi.markNotificationRead(id).catch(() => showAsRead(false, id))
    }
    if (link && isValid()) navigate(link)
  }

  return {
    inbox,
    tab,
    tabs,
    shown,
    unread,
    open,
    refresh,
    markAllRead,
    isMarking: marking.busy,
  }
}
