import { getUnreadNotifyCount } from '@/content/support/unreadNotices'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, putJson } from '@/core/server/requestClient'
import { type ServerNotification, toInbox } from './notifications'

export const notificationApi = {
  getNotifications: async () =>
    toInbox(listIn<ServerNotification>(await getJson('/notifications?page=1&pageSize=50'), 'notifications')),
  markNotificationRead: (id: string) => putJson(path`/notifications/${id}/read`, {}).then(() => true),
  markAllNotificationsRead: () => putJson('/notifications/read-all', {}).then(() => true),
  getUnreadNotifyCount,
}
