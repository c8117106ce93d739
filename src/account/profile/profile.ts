import { countDaysUntil, readTime } from '@/core/format'
import type { AccountRecord } from './account'
import { roleKeyByServerRole, type UserRole } from './roles'

/** Null when it is not known; 0 is a real zero. */
export type Count = number | null

export function parseCount(value: unknown): Count {
  const count = value == null || value === '' ? Number.NaN : Number(value)
  return Number.isFinite(count) && count >= 0 ? count : null
}

export type SummaryRecord = Partial<Record<'stats' | 'assets' | 'orders', Record<string, unknown> | null>>

export type ProfileOrderCounts = Record<'pending' | 'shipped' | 'received' | 'refund', Count>

export interface ProfileSummary {
  stats: Record<'following' | 'followers' | 'likes', Count>
  coins: Count
  coupons: Count
  points: Count
  orders: ProfileOrderCounts
}

const readCounts = <Name extends string>(
  given: Record<string, unknown> | null | undefined,
  ...names: Name[]
) => Object.fromEntries(names.map((name) => [name, parseCount(given?.[name])])) as Record<Name, Count>

export const toProfileSummary = (summary?: SummaryRecord | null): ProfileSummary => ({
  stats: readCounts(summary?.stats, 'following', 'followers', 'likes'),
  ...readCounts(summary?.assets, 'coins', 'coupons', 'points'),
  orders: readCounts(summary?.orders, 'pending', 'shipped', 'received', 'refund'),
})

export interface CheckInStatus {
  todayChecked: boolean
  continuousDays: number
  totalPoints: number
}

/** What the profile tab shows of a person. */
export interface ProfileView extends ProfileSummary {
  name: string
  avatar: string
  bio: string
  isVerified: boolean
  isVip: boolean
  /** Empty unless the person is a member. */
  vipLevel: string
  /** The last day, such as "2027-01-31"; empty when there is none. */
  vipExpiry: string
  vipDaysLeft: number
  roles: UserRole[]
  checkIn: CheckInStatus
}

const membershipPlanLabels: Partial<Record<string, string>> = {
  MONTHLY: '书院会员·月卡',
  QUARTERLY: '书院会员·季卡',
  YEARLY: '书院会员·年卡',
  LIFETIME: '书院会员·终身',
}

export function normalizeProfile(
  account: AccountRecord | null,
  checkIn?: Partial<CheckInStatus> | null,
  summary?: SummaryRecord | null,
): ProfileView {
  const level = account?.memberLevel ?? 'NONE'
  const expiry = readTime(account?.memberExpire)?.ms
  const isVip = level !== 'NONE' && !(expiry && expiry <= Date.now())
  return {
    name: account?.nickname || '国学用户',
    avatar: account?.avatar || '',
    bio: account?.bio || '',
    isVerified: Boolean(account?.identityVerified),
    isVip,
    vipLevel: isVip ? (membershipPlanLabels[level] ?? '会员') : '',
    vipExpiry: expiry ? new Date(expiry).toISOString().slice(0, 10) : '',
    vipDaysLeft: countDaysUntil(account?.memberExpire),
    roles: (account?.roles ?? []).flatMap(({ roleType = '', bindId }) => {
      const type = roleKeyByServerRole[roleType]
      return type ? [{ type, id: bindId ?? '' }] : []
    }),
    checkIn: {
      todayChecked: Boolean(checkIn?.todayChecked),
      continuousDays: checkIn?.continuousDays ?? 0,
      totalPoints: checkIn?.totalPoints ?? 0,
    },
    ...toProfileSummary(summary),
  }
}

/** By the hour of the device's clock. */
export function greet(hour: number): string {
  if (hour < 6) return '夜深了'
  if (hour < 12) return '早上好'
  if (hour < 14) return '中午好'
  return hour < 18 ? '下午好' : '晚上好'
}

export interface MenuEntry {
  icon: string
  label: string
  link: string
  /** Shown only while this module is. */
  module?: string
}

export const profileMenuEntries: MenuEntry[] = [
  { icon: 'compass', label: '我的排盘记录', link: '/pages/paipan/index?target=account' },
  { icon: 'book-open', label: '我的课程', link: '/courses/my-learning' },
  { icon: 'users', label: '我的圈子', link: '/pkg-circle/circles/me' },
  { icon: 'book-open', label: '我的书架', link: '/pkg-classics/bookshelf/index' },
  { icon: 'bookmark', label: '收藏', link: '/favorites' },
  { icon: 'history', label: '足迹', link: '/history' },
  { icon: 'sticky-note', label: '我的笔记', link: '/mine/notes' },
  { icon: 'message-circle', label: '我的评价', link: '/mine/my-comments' },
  { icon: 'video', label: '创作中心', link: '/videos/creator', module: 'video' },
  { icon: 'radio', label: '我的直播', link: '/pkg-live/manage/index', module: 'live' },
  { icon: 'award', label: '讲师工作台', link: '/pkg-creator/teacher-dashboard/index' },
  { icon: 'shield-check', label: '我的资质', link: '/pkg-creator/my-qualifications/index' },
  { icon: 'map-pin', label: '收货地址', link: '/shop/addresses' },
  { icon: 'user-plus', label: '邀请好友', link: '/invite' },
  { icon: 'download', label: '推广与下载', link: '/pkg-common/app-download/index' },
]

/** What a visitor may open without signing in. */
export const openToVisitors = ['/vip', '/paipan', '/pkg-common/app-download/index']
