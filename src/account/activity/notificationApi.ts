import {
  fetchNotifications,
  markAllNotificationsRead,
  markNotificationRead,
} from '@/content/support/notificationFeed'
import { getUnreadNotifyCount } from '@/content/support/unreadNotices'
import { toInbox } from './notifications'

export const notificationApi = {
  getNotifications: async () => toInbox((await fetchNotifications()).notifications),
  markNotificationRead,
  markAllNotificationsRead,
  getUnreadNotifyCount,
}
