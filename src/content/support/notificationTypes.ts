import type { ServerNotification } from './notificationFeed'

/** All that the server tells people of, by its own names. */
export const notificationTypeTable = {
  ENTITLEMENT: { kind: 'transaction', category: '权益' },
  COMMENT: { kind: 'interaction', category: '评论' },
  LIKE: { kind: 'interaction', category: '点赞' },
  FOLLOW: { kind: 'interaction', category: '关注' },
  SYSTEM: { kind: 'system', category: '系统通知' },
  AUDIT: { kind: 'system', category: '审核通知' },
  TEAM: { kind: 'system', category: '团队' },
  TEAM_REPORT: { kind: 'system', category: '团队业绩' },
  PURCHASE: { kind: 'transaction', category: '订单' },
  REFUND: { kind: 'transaction', category: '退款' },
  EARNING: { kind: 'income', category: '收益' },
} as const
export type NoticeType = keyof typeof notificationTypeTable

export const findNotificationType = (type?: string) =>
  Object.entries(notificationTypeTable).find(([name]) => name === type?.toUpperCase())?.[1]

/**
 * Whether it may be meant for those who run the server, if its words say so. What leads somewhere, and what is told of
 * a person's own doings, is theirs: the verdict on a film about 限流 quotes the same words.
 */
export const mayBeAlert = ({ type, targetType }: Partial<ServerNotification>): boolean =>
  !targetType && (findNotificationType(type) ?? notificationTypeTable.SYSTEM) === notificationTypeTable.SYSTEM
