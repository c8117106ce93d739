import { path } from '@/core/server/path'
import { getJson, putJson } from '@/core/server/requestClient'
import { type Sent, toList, toNumber } from '@/core/server/sent'
import { type CircleNotification, type CircleUnreadCounts, noUnread } from './circleNotification'

type Answer = Sent<{ items: CircleNotification[]; total: number; unread: CircleUnreadCounts }> | null

export const circleNotificationApi = {
  async list(category: string | undefined, page: number, pageSize: number) {
    const filter = category ? path`category=${category}&` : ''
    const answer = await getJson<Answer>(`/notifications/circle?${filter}page=${page}&pageSize=${pageSize}`)
    return {
      items: toList(answer?.items),
      total: toNumber(answer?.total),
      unread: { ...noUnread, ...answer?.unread },
    }
  },
  markRead: (id: string) => putJson(path`/notifications/${id}/read`, {}),
  markAllRead: () => putJson('/notifications/circle/read-all', {}),
}
