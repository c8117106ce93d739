import { formatDayLabel, readTime } from '@/core/format'
import { path } from '@/core/server/path'

export interface CircleNotification {
  id: string
  category: string
  title: string
  content: string
  isRead: boolean
  targetType?: string | null
  targetId?: string | null
  createdAt: string
}

export const noUnread = { ALL: 0, INTERACT: 0, TRADE: 0, GOVERN: 0, LIVE: 0 }
export type CircleUnreadCounts = Record<string, number>

export const notificationCategories = [
  { key: 'ALL', label: '全部' },
  { key: 'INTERACT', label: '互动', icon: 'message-circle' },
  { key: 'TRADE', label: '交易', icon: 'coins' },
  { key: 'GOVERN', label: '圈务', icon: 'shield-check' },
  { key: 'LIVE', label: '直播', icon: 'video' },
]

const circleNotificationTargets = new Map<unknown, { action: string; address: (id: string) => string }>([
  ['POST', { action: '查看帖子', address: (id) => path`/pkg-circle/circles/post?id=${id}` }],
  ['CIRCLE', { action: '去逛逛', address: (id) => path`/pkg-circle/circles/detail?id=${id}` }],
  ['LIVE_ROOM', { action: '进入直播间', address: (id) => path`/pkg-live/watch/index?id=${id}` }],
  ['CIRCLE_VIOLATION', { action: '查看详情', address: () => '/pkg-circle/circles/sanction-notice' }],
  ['ORDER', { action: '查看订单', address: (id) => path`/pkg-order/detail/index?id=${id}` }],
  [
    'CIRCLE_JOIN_REQUEST',
    { action: '去审核', address: (id) => path`/pkg-circle/circles/join-requests?id=${id}` },
  ],
  ['CIRCLE_REFUND', { action: '查看我的退款', address: () => '/pkg-circle/circles/my-refunds' }],
  ['CIRCLE_EXIT_REQUEST', { action: '去审核', address: () => '/pkg-circle/circles/exit-requests' }],
  ['QUESTION', { action: '查看问答', address: (id) => path`/pkg-circle/circles/question-detail?id=${id}` }],
])

/** Where a tap leads, and what that is called; undefined when it leads nowhere. */
export function findWayOn({ targetType, targetId }: Pick<CircleNotification, 'targetType' | 'targetId'>) {
  const target = circleNotificationTargets.get(targetType)
  if (!target || !(targetId || targetType === 'CIRCLE_VIOLATION')) return undefined
  return { action: target.action, address: target.address(targetId ?? '') }
}

/** 刚刚, 5 分钟前, 3 小时前 while it is today, then 昨天 08:05 and 3月5日 08:05. */
export function formatNotificationTime(time: string): string {
  const parts = readTime(time)
  if (!parts) return ''
  const minutes = Math.floor((Date.now() - parts.ms) / 60_000)
  if (minutes < 60) return minutes < 1 ? '刚刚' : `${minutes} 分钟前`
  const day = formatDayLabel(time)
  return day === '今天' ? `${Math.floor(minutes / 60)} 小时前` : `${day} ${parts.clock}`
}
