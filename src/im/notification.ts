import type { ServerNotification } from '@/content/support/notificationFeed'
import { notificationTargetLink } from '@/content/support/notificationLinks'
import { mayBeAlert } from '@/content/support/notificationTypes'
import { formatChatTime } from '@/core/format'

export const notificationCategories = [
  { key: 'system', label: '系统通知', icon: 'bell' },
  { key: 'interaction', label: '互动消息', icon: 'heart' },
  { key: 'transaction', label: '交易消息', icon: 'credit-card' },
  { key: 'service', label: '客服消息', icon: 'headphones' },
] as const

export type NotificationType = (typeof notificationCategories)[number]['key']

export interface NotificationItem {
  id: string
  type: NotificationType
  /** A short label, such as "评论". */
  category: string
  title: string
  content: string
  time: string
  isRead: boolean
  link?: string
}

/** The four count what was received; `total` counts all that the person has. */
export type UnreadCounts = Record<NotificationType | 'total', number>

export interface MessageCentre {
  list: NotificationItem[]
  unreadCounts: UnreadCounts
}

/** The first pattern that is found in the server's name decides. */
type Table<Value> = [pattern: RegExp, value: Value][]
const lookUp = <Value>(table: Table<Value>, name?: string | null) =>
  table.find(([pattern]) => pattern.test(name?.toUpperCase() ?? ''))?.[1]

const types: Table<NotificationType> = [
  [/COMMENT|REPLY|LIKE|COLLECT|FAVORITE|FOLLOW|MENTION/, 'interaction'],
  [
    /ENTITLEMENT|EARN|INCOME|SETTLE|WITHDRAW|COMMISSION|REVENUE|ORDER|PURCHASE|REFUND|LOGISTIC|SHIP|PAY|TRADE|DELIVER|RECHARGE/,
    'transaction',
  ],
  [/SERVICE|SUPPORT|CUSTOMER|KEFU/, 'service'],
]

const labels: Table<string> = [
  [/ENTITLEMENT/, '权益'],
  [/COMMENT|REPLY/, '评论'],
  [/LIKE/, '点赞'],
  [/COLLECT|FAVORITE/, '收藏'],
  [/FOLLOW/, '关注'],
  [/MENTION/, '提及'],
  [/ORDER|PURCHASE/, '订单'],
  [/REFUND/, '退款'],
  [/LOGISTIC/, '物流'],
  [/RECHARGE/, '充值'],
  [/PAY/, '支付'],
  [/EARN|INCOME/, '收益'],
  [/WITHDRAW/, '提现'],
  [/COMMISSION/, '分成'],
  [/SERVICE/, '客服'],
  [/SYSTEM/, '系统'],
  [/AUDIT/, '审核'],
  [/TEAM/, '团队'],
]

/** For what the server names with more than one word, such as "COURSE_ORDER". */
const composedLinks: Table<string> = [
  [/COURSE/, '/pkg-course/detail/index?id=:id'],
  [/POST/, '/pkg-circle/circles/post?id=:id'],
  [/ARTICLE/, '/pkg-circle/articles/detail?id=:id'],
  [/ORDER/, '/pkg-order/detail/index?id=:id'],
  [/CIRCLE/, '/pkg-circle/circles/detail?id=:id'],
  [/USER|FOLLOW/, '/user/:id'],
  [/LIVE/, '/pkg-live/watch/index?id=:id'],
]

export const classifyNotification = (type?: string) => lookUp(types, type) ?? 'system'
export const getNotificationCategoryLabel = (type?: string) => lookUp(labels, type) ?? '通知'

export function buildNotificationLink(
  targetType?: string | null,
  targetId?: string | null,
): string | undefined {
  const id = String(targetId ?? '')
  if (!id.trim()) return
  return (
    notificationTargetLink(targetType, id) ||
    lookUp(composedLinks, targetType)?.replace(':id', encodeURIComponent(id))
  )
}

export const normalizeMessageCentreItem = (sent: Partial<ServerNotification>): NotificationItem => ({
  id: String(sent.id),
  type: classifyNotification(sent.type),
  category: getNotificationCategoryLabel(sent.type),
  title: sent.title ?? '',
  content: sent.content ?? '',
  time: formatChatTime(sent.createdAt),
  isRead: Boolean(sent.isRead),
  link: buildNotificationLink(sent.targetType, sent.targetId),
})

const operationsWords =
  /依赖.{0,6}降级|探测异常|连续探测|已自动降级|服务熔断|熔断降级|健康检查|OPS[_-]?ALERT|CIRCUIT[_-]?BREAK|HEALTH[_-]?CHECK|DEPENDENCY[_-]?DEGRAD/i

export const isOpsAlertNotification = (sent: Partial<ServerNotification>) =>
  mayBeAlert(sent) &&
  classifyNotification(sent.type) === 'system' &&
  operationsWords.test([sent.type, sent.title, sent.content].join(' '))

export function countUnreadByCategory(list: NotificationItem[], total: number): UnreadCounts {
  const counts = { system: 0, interaction: 0, transaction: 0, service: 0, total: Math.max(0, total) }
  for (const { type, isRead } of list) if (!isRead) counts[type]++
  return counts
}

export function toMessageCentre(sent: Partial<ServerNotification>[], unreadCount: number): MessageCentre {
  const unreadAlerts = sent.filter((one) => isOpsAlertNotification(one) && !one.isRead)
  const list = sent.filter((one) => !isOpsAlertNotification(one)).map(normalizeMessageCentreItem)
  return { list, unreadCounts: countUnreadByCategory(list, unreadCount - unreadAlerts.length) }
}
