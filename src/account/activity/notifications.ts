import type { ServerNotification } from '@/content/support/notificationFeed'
import { notificationTargetLink } from '@/content/support/notificationLinks'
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

export const notificationTypeTable: Partial<Record<string, Pick<InboxNotification, 'kind' | 'category'>>> = {
  ENTITLEMENT: { kind: 'transaction', category: '权益' },
  COMMENT: { kind: 'interaction', category: '评论' },
  LIKE: { kind: 'interaction', category: '点赞' },
  FOLLOW: { kind: 'interaction', category: '关注' },
  SYSTEM: { kind: 'system', category: '系统通知' },
  AUDIT: { kind: 'system', category: '审核通知' },
  PURCHASE: { kind: 'transaction', category: '订单' },
  REFUND: { kind: 'transaction', category: '退款' },
  EARNING: { kind: 'income', category: '收益' },
}

export const normalizeNotification = (given: Partial<ServerNotification>): InboxNotification => ({
  id: String(given.id),
  ...(notificationTypeTable[given.type?.toUpperCase() ?? ''] ?? { kind: 'system', category: '通知' }),
  title: given.title ?? '',
  content: given.content ?? '',
  time: formatAgo(given.createdAt),
  isRead: Boolean(given.isRead),
  link: notificationTargetLink(given.targetType, given.targetId),
})

const operationsWords =
  /依赖降级|服务降级|降级通知|熔断|限流|监控告警|健康检查|巡检|运维|mock|超时告警|回源失败|接口异常告警/i

/** What is meant for those who run the server. People may use the same words, and are heard. */
const isOperationsAlert = ({ kind, title, content }: InboxNotification) =>
  kind === 'system' && operationsWords.test(`${title} ${content}`)

/** What says the same is listed once; but each right that was given counts. */
export function toInbox(given: Partial<ServerNotification>[]): InboxNotification[] {
  const inbox = new Map<string, InboxNotification>()
  for (const one of given.map(normalizeNotification)) {
    const key = [one.category === '权益' ? one.id : '', one.title, one.content].join('|')
    if (!isOperationsAlert(one) && !inbox.has(key)) inbox.set(key, one)
  }
  return [...inbox.values()]
}
