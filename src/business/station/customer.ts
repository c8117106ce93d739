import { formatPartnerDate } from '@/core/format'

export interface StationCustomer {
  userId: string
  nickname: string
  avatar: string
  boundAt: string
  lastActiveAt: string
  orderCount: number
  /** Yuan. */
  totalSpent: number
  interests: string[]
}

export interface CustomerTimelineEvent {
  action: string
  summary: string
  occurredAt: string
}

/** NaN for what is no time. */
const daysSince = (time: string) => (Date.now() - Date.parse(time)) / 86_400_000

/** Somebody may be in several; the tabs list them in this order. */
export const segments = {
  high: { label: '高价值', tone: 'gold', holds: ({ totalSpent }: StationCustomer) => totalSpent >= 500 },
  new: { label: '新客', tone: 'success', holds: ({ boundAt }: StationCustomer) => daysSince(boundAt) <= 30 },
  dorm: {
    label: '沉寂',
    tone: undefined,
    holds: ({ lastActiveAt }: StationCustomer) => !(daysSince(lastActiveAt) <= 30),
  },
}

/** The one that a customer's tag names. */
export const customerSegment = (customer: StationCustomer) =>
  [segments.dorm, segments.high, segments.new].find(({ holds }) => holds(customer))

export function describeBinding({ boundAt, lastActiveAt }: StationCustomer): string {
  const since = boundAt ? `归属 ${formatPartnerDate(boundAt)}` : '已归属'
  const idleDays = Math.floor(daysSince(lastActiveAt))
  return idleDays > 30 ? `${since} · ${idleDays}天未活跃` : since
}

/** Gold for a purchase, as all that comes in. */
export function toneOfAction(action: string): string | undefined {
  if (/order|buy|pay|purchase/i.test(action)) return 'gold'
  return /share/i.test(action) ? 'info' : undefined
}
