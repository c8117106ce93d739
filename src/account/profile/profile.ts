import { countDaysUntil, formatDate, readTime } from '@/core/format'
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
    vipExpiry: formatDate(expiry),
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
