import type { ServerNotification } from '@/content/support/notificationFeed'
import { notificationTargetLink } from '@/content/support/notificationLinks'
import { findNotificationType, mayBeAlert } from '@/content/support/notificationTypes'
import { formatAgo } from '@/core/format'

export interface InboxNotification {
  id: string
  kind: 'interaction' | 'system' | 'transaction' | 'income'
  category: string
  title: string
  content: string
  time: string
  isRead: boolean
  /** Empty when it opens nothing. */
  link: string
}

export const normalizeNotification = (given: Partial<ServerNotification>): InboxNotification => ({
  id: String(given.id),
  ...(findNotificationType(given.type) ?? { kind: 'system', category: '通知' }),
  title: given.title ?? '',
  content: given.content ?? '',
  time: formatAgo(given.createdAt),
  isRead: Boolean(given.isRead),
  link: notificationTargetLink(given.targetType, given.targetId),
})

const operationsWords =
  /依赖降级|服务降级|降级通知|熔断|限流|监控告警|健康检查|巡检|运维|mock|超时告警|回源失败|接口异常告警/i

const isOperationsAlert = (given: Partial<ServerNotification>) =>
  mayBeAlert(given) && operationsWords.test(`${given.title} ${given.content}`)

/** What says the same is listed once; but each right that was given counts. */
export function toInbox(given: Partial<ServerNotification>[]): InboxNotification[] {
  const inbox = new Map<string, InboxNotification>()
  for (const one of given.filter((one) => !isOperationsAlert(one)).map(normalizeNotification)) {
    const key = [one.category === '权益' ? one.id : '', one.title, one.content].join('|')
    if (!inbox.has(key)) inbox.set(key, one)
  }
  return [...inbox.values()]
}
