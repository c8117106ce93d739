import { formatPartnerDate, toAmount } from '@/core/format'

const levels = {
  MONTHLY: { durationName: '月卡', days: 30, sort: 1 },
  QUARTERLY: { durationName: '季卡', days: 90, sort: 2 },
  YEARLY: { durationName: '年卡', days: 365, sort: 3 },
  LIFETIME: { durationName: '终身', days: 0, sort: 9 },
}

export type MemberLevel = keyof typeof levels

const isLevel = (level: unknown): level is MemberLevel => Object.hasOwn(levels, String(level))

export const getMemberLevelName = (level?: string): string =>
  isLevel(level) ? `${levels[level].durationName}会员` : '书院会员'

export interface ServerPlan {
  id: string | number
  level: string
  name: string
  price: number
  monthlyPoints: number
  benefits: string[]
  sort: number
}

export interface MemberPlan {
  id: string
  level: MemberLevel
  name: string
  /** Yuan. */
  price: number
  monthlyPoints: number
  benefits: string[]
  durationName: string
  /** Empty for a lifetime. */
  dailyPrice: string
  popular: boolean
}

/** Only plans of a fixed term are sold: none that renews itself. */
export function toMemberPlans(given: Partial<ServerPlan>[]): MemberPlan[] {
  const sold = given.flatMap(({ id, level, ...plan }) =>
    id && isLevel(level) ? [{ ...plan, id, level, sort: plan.sort || levels[level].sort }] : [],
  )
  return sold
    .sort((one, other) => one.sort - other.sort)
    .map(({ id, level, name, price, monthlyPoints, benefits }) => {
      const { durationName, days } = levels[level]
      return {
        id: String(id),
        level,
        name: name || '书院会员',
        price: toAmount(price),
        monthlyPoints: toAmount(monthlyPoints),
        benefits: Array.isArray(benefits) ? benefits : [],
        durationName,
        dailyPrice: days ? (toAmount(price) / days).toFixed(2) : '',
        popular: level === 'YEARLY',
      }
    })
}

export interface ServerMemberStatus {
  memberLevel?: string
  isActive?: boolean
  memberExpire?: string | null
  /** -1 for a lifetime. */
  remainingDays?: number
  autoRenew?: boolean
}

export interface MembershipStatus {
  level: MemberLevel | 'none'
  isExpired: boolean
  isLifetime: boolean
  expireAt: string
  /** -1 for a lifetime. */
  daysLeft: number
  autoRenew: boolean
}

export const noMembership: MembershipStatus = {
  level: 'none',
  isExpired: false,
  isLifetime: false,
  expireAt: '',
  daysLeft: 0,
  autoRenew: false,
}

function readTerm({ memberLevel, remainingDays, memberExpire }: ServerMemberStatus) {
  const isLifetime = memberLevel === 'LIFETIME' || remainingDays === -1
  return {
    isLifetime,
    daysLeft: isLifetime ? -1 : toAmount(remainingDays),
    expireAt: formatPartnerDate(memberExpire),
  }
}

export const toMembershipStatus = (given: ServerMemberStatus | null): MembershipStatus =>
  isLevel(given?.memberLevel)
    ? {
        level: given.memberLevel,
        isExpired: !given.isActive,
        ...readTerm(given),
        autoRenew: Boolean(given.autoRenew),
      }
    : noMembership

export const membershipStatusLabels = {
  active: { label: '正常', tone: 'success' },
  expiring: { label: '即将到期', tone: 'warning' },
  expired: { label: '已过期' },
}

/** The membership as one of a person's rights. */
export interface MembershipValidity {
  id: string
  level: string
  name: string
  expireDate: string
  /** -1 for a lifetime. */
  daysLeft: number
  isLifetime: boolean
  status: keyof typeof membershipStatusLabels
  /** Of renewing it. */
  price: number
  benefits: string[]
}

export const isExpiringSoon = ({ daysLeft }: MembershipValidity) => daysLeft > 0 && daysLeft <= 30

export function toMembershipValidities(
  given: ServerMemberStatus | null,
  plans: Partial<ServerPlan>[],
): MembershipValidity[] {
  const level = given?.memberLevel
  if (!level || level === 'NONE') return []
  const plan = plans.find((one) => one.level === level)
  const { isLifetime, daysLeft, expireAt } = readTerm(given)
  const running = !isLifetime && daysLeft <= 30 ? 'expiring' : 'active'
  return [
    {
      id: level,
      level,
      name: plan?.name || '平台会员',
      expireDate: isLifetime ? '永久' : expireAt,
      daysLeft,
      isLifetime,
      status: given.isActive === false ? 'expired' : running,
      price: toAmount(plan?.price),
      benefits: plan?.benefits ?? [],
    },
  ]
}

export interface ServerMemberPurchase {
  id: string
  memberType: string
  amount: number
  /** Said in the place of the amount. */
  paymentLabel?: string
  paidAt: string
  expireAt: string | null
  refundedAt?: string
}

export interface MemberPurchase {
  id: string
  paymentLabel?: string
  refunded: boolean
  levelName: string
  amount: number
  paidAt: string
  expireAt: string
}

export const toMemberPurchase = (given: Partial<ServerMemberPurchase>): MemberPurchase => ({
  id: String(given.id),
  paymentLabel: given.paymentLabel,
  refunded: Boolean(given.refundedAt),
  levelName: getMemberLevelName(given.memberType),
  amount: toAmount(given.amount),
  paidAt: formatPartnerDate(given.paidAt),
  expireAt: formatPartnerDate(given.expireAt),
})

export interface MemberAgreement {
  title: string
  content: string
  version: string
}
