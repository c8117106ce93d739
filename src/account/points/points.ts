import { formatDayTime, toAmount } from '@/core/format'

export interface PointsBalance {
  balance: number
  totalEarned: number
  totalSpent: number
  todayEarned: number
}

export const toPointsBalance = (given: Partial<PointsBalance> | null): PointsBalance => ({
  balance: toAmount(given?.balance),
  totalEarned: toAmount(given?.totalEarned),
  totalSpent: toAmount(given?.totalSpent),
  todayEarned: toAmount(given?.todayEarned),
})

export interface PointsTask {
  id: string | number
  icon: string
  title: string
  /** For each time. */
  points: number
  /** How often, in words. */
  limit: string
  current?: number
  max?: number
  completed: boolean
  action?: string
}

/** Where a task is done, by its title. */
export const pointsTaskLinks: Readonly<Partial<Record<string, string>>> = {
  每日签到: '/pkg-mine/achievements/index',
  发表评论: '/',
  收藏好文: '/',
  为好内容点赞: '/',
}

export interface ServerPointsRecord {
  id: string | number
  amount: number
  type: string
  description: string
  source: string
  createdAt: string
}

export interface PointsRecord {
  id: string | number
  /** Below 0 when they were spent. */
  points: number
  type: 'earn' | 'spend'
  title: string
  time: string
}

export function normalizePointsRecord(line: Partial<ServerPointsRecord>): PointsRecord {
  const points = toAmount(line.amount)
  const isEarned = line.type?.toUpperCase() === 'EARN' || points >= 0
  return {
    id: line.id ?? '',
    points,
    type: isEarned ? 'earn' : 'spend',
    title: line.description || line.source || (isEarned ? '积分获取' : '积分消费'),
    time: formatDayTime(line.createdAt),
  }
}

export interface PointsProduct {
  id: string
  /** "coupon", "coin", "vip" or "gift". */
  type: string
  title: string
  points: number
  icon: string
  /** Below 0 when it never runs out. */
  stock: number
}

export const pointsProductTypeLabels: Readonly<Record<string, string>> = {
  coupon: '优惠券',
  coin: '国学币',
  vip: '会员',
  gift: '实物',
}

export const normalizePointsProduct = (given: Partial<PointsProduct>): PointsProduct => ({
  id: String(given.id),
  type: given.type?.toLowerCase() ?? '',
  title: given.title ?? '',
  points: toAmount(given.points),
  icon: given.icon || 'gift',
  stock: toAmount(given.stock),
})
