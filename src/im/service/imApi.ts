import {
  fetchNotifications,
  markAllNotificationsRead,
  markNotificationRead,
} from '@/content/support/notificationFeed'
import { toMessageCentre } from '@/im/notification'
import { getCapabilities } from './capabilities'
import { conversationApi } from './conversationApi'
import { friendApi } from './friendApi'
import { groupApi } from './groupApi'

/** All that pages ask about messages. It hides whether the chat service or the server's own store answers. */
export const imApi = {
  getCapabilities,
  ...conversationApi,
  ...groupApi,
  ...friendApi,

  async getMessages() {
    const { notifications, unreadCount } = await fetchNotifications()
    return toMessageCentre(notifications, unreadCount)
  },
  markNotifyRead: markNotificationRead,
  markAllNotifyRead: markAllNotificationsRead,
}
