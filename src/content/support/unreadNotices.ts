import { getJsonSilent } from '@/core/server/requestClient'
import { createEvent } from '@/platform/events'

/** Notifications were read: raise it after telling the server, and every badge counts again. */
export const noticesRead = createEvent()

/** Never rejects: what cannot be counted is 0. */
export async function getUnreadNotifyCount(): Promise<number> {
  const answer = await getJsonSilent<{ unreadCount?: unknown } | null>('/notifications/unread-count').catch(
    () => null,
  )
  return Number(answer?.unreadCount) || 0
}
