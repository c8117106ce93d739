import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, putJson } from '@/core/server/requestClient'
import { noticesRead } from './unreadNotices'

export interface ServerNotification {
  id: string | number
  type: string
  title: string
  content: string
  createdAt: string
  isRead: boolean
  targetType: string | null
  targetId: string | null
}

export const notificationPageSize = 50

/** The newest ones as the server sends them, and how many of all are unread. Each page has its own words for them. */
export async function fetchNotifications() {
  const answer = await getJson(`/notifications?page=1&pageSize=${notificationPageSize}`)
  return {
    notifications: listIn<ServerNotification>(answer, 'notifications'),
    unreadCount: Number(Object(answer).unreadCount) || 0,
  }
}

async function markRead(address: string): Promise<true> {
  await putJson(address, {})
  noticesRead.emit()
  return true
}

export const markNotificationRead = (id: string) => markRead(path`/notifications/${id}/read`)
export const markAllNotificationsRead = () => markRead('/notifications/read-all')
