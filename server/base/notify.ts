import type { NoticeType } from '@/content/support/notificationTypes'
import { isHeldBack } from './notifySwitches'
import { daysAgo, keepShared, newestFirst } from './records'

/** A thing as the app names it, such as { targetType: "ARTICLE", targetId: "2001" }. */
export interface Target {
  targetType: string
  targetId: string
}

/** Its target is what a tap opens. A page that has no id, such as somebody's withdrawals, needs only the type. */
export interface Notice extends Partial<Target> {
  type: NoticeType
  title: string
  content: string
  /** Who has caused it, if a person has. */
  fromUserId?: string
  /** Only for news of circles: "INTERACT", "TRADE", "GOVERN" or "LIVE". */
  category?: string
  /** What has this id is told once, however often it happens. */
  id?: string
}

export type StoredNotification = Notice & { id: string; userId: string; createdAt: string; isRead: boolean }

export const notifications = keepShared<StoredNotification>()

/** Tells somebody what has happened; nobody is told of what they did themselves, or have switched off. */
export function notify(userId: string, { id = crypto.randomUUID(), ...notice }: Notice): void {
  if (notice.fromUserId === userId || isHeldBack(userId, notice)) return
  if (notifications.records.some((known) => known.id === id)) return
  const targetId = notice.targetId ?? (notice.targetType && userId)
  notifications.records.unshift({ ...notice, targetId, id, userId, createdAt: daysAgo(0), isRead: false })
}

type News = Notice & Pick<StoredNotification, 'id' | 'userId' | 'createdAt'>

/**
 * What has been told of the records that were there before the server started. Their ids are those under which `notify`
 * tells of new ones, as a record can be made before these grow.
 */
export const sowNews = (list: () => News[]): void =>
  notifications.sow(() =>
    list().map((news) => ({
      ...news,
      targetId: news.targetId ?? (news.targetType && news.userId),
      isRead: news.createdAt < daysAgo(2),
    })),
  )

export const listNotifications = (userId: string) =>
  notifications.records.filter((one) => one.userId === userId).sort(newestFirst)
