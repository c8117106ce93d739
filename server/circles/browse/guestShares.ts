import { book } from '@server/base/ledger'
import { daysAgo, keep } from '@server/base/records'
import { roundPrice } from '@/core/format'
import type { Membership } from './circles'
import { findMember, findOwnerId } from './memberships'

/** Percent, until the owner says otherwise. */
const usualRate = 70

/** By the id of the membership. */
export const shareRates = keep(() => new Map<string, number>())

export const shareRateOf = ({ id }: Membership) => shareRates.records.get(id) ?? usualRate

/** What the owner or a guest has earned in a circle, after the platform's part. */
export interface Earning {
  /** Of the order, question or call behind it. */
  id: string
  circleId: string
  earnerId: string
  source: 'COURSE' | 'CONSULT'
  amount: number
  /** How much of it stays with a guest, by the rate of that day. */
  guestShare: number
  createdAt: string
}

export const earnings = keep((): Earning[] => [])

type Earned = Omit<Earning, 'guestShare' | 'createdAt'>

/** What others earn in a circle is their own affair. */
export function toEarning(earned: Earned, createdAt = daysAgo(0)): Earning | undefined {
  const earner = findMember(earned.circleId, earned.earnerId)
  if (earner?.role !== 'OWNER' && earner?.role !== 'GUEST') return undefined
  const guestShare = earner.role === 'GUEST' ? roundPrice((earned.amount * shareRateOf(earner)) / 100) : 0
  return { ...earned, guestShare, createdAt }
}

/** From a guest to the owner, or with a `direction` of -1 back. */
function moveCirclesPart({ id, circleId, earnerId, amount, guestShare }: Earning, direction: 1 | -1): void {
  const ownerId = findOwnerId(circleId)
  const part = roundPrice(amount - guestShare) * direction
  if (!part || earnerId === ownerId) return
  const entry = {
    currency: 'income',
    scene: direction > 0 ? 'earning' : 'earning_refund',
    description: '圈子嘉宾分账',
    orderId: id,
  } as const
  book({ ...entry, userId: earnerId, amount: -part, refId: `${id}:guest` })
  book({ ...entry, userId: ownerId, amount: part, refId: `${id}:circle` })
}

/** For whoever has booked an earning whole to somebody who has made it in a circle. */
export function shareWithCircle(earned: Earned): void {
  const earning = toEarning(earned)
  if (!earning) return
  earnings.records.push(earning)
  moveCirclesPart(earning, 1)
}

export function undoSharing(id: string): void {
  const earning = earnings.records.find((one) => one.id === id)
  if (!earning) return
  earnings.records = earnings.records.filter((one) => one !== earning)
  moveCirclesPart(earning, -1)
}
