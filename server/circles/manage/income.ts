import { classicistId, practitionerId } from '@server/base/accounts'
import { chengBoheng } from '@server/base/authors'
import { book, ledger } from '@server/base/ledger'
import { daysAgo, keep } from '@server/base/records'
import { firstCircles } from '@server/circles/browse/firstCircles'
import {
  type Earning,
  earnings,
  shareWithCircle,
  toEarning,
  undoSharing,
} from '@server/circles/browse/guestShares'
import { findOwnerId } from '@server/circles/browse/memberships'
import { listConsultEarnings } from '@server/circles/consultation/earnings'
import { findCourse } from '@server/courses/catalogue/courses'
import type { Order } from '@server/orders/order'
import { onOrderPaid, onOrderUndone, orders } from '@server/orders/orders'
import { isShadow } from '@server/payments/apple/buyers'
import { roundPrice } from '@/core/format'

export const sourceNames = {
  CIRCLE_JOIN: '入圈费',
  CIRCLE_RENEW: '续费',
  COURSE: '课程',
  CONSULT: '付费咨询',
}

/** What a member has paid to be in a circle, less what they have got back. */
export interface Fee {
  circleId: string
  userId: string
  source: 'CIRCLE_JOIN' | 'CIRCLE_RENEW'
  amount: number
  createdAt: string
}

const isFee = (order: Order): order is Order & { type: Fee['source'] } =>
  (order.type === 'CIRCLE_JOIN' || order.type === 'CIRCLE_RENEW') && !isShadow(order.userId)

const refundOf = ({ status, payAmount, circleRefundAmount = payAmount }: Order) =>
  status === 'REFUNDED' ? circleRefundAmount : 0

/** Settled long ago: their orders and questions are no longer kept. */
const settled: [
  circleId: string,
  earnerId: string,
  source: Earning['source'],
  amount: number,
  days: number,
][] = [
  ['101', practitionerId, 'COURSE', 1393, 130],
  ['101', practitionerId, 'COURSE', 835.8, 68],
  ['101', chengBoheng.id, 'CONSULT', 284.8, 99],
  ['101', chengBoheng.id, 'CONSULT', 195.2, 40],
  ['103', classicistId, 'COURSE', 1247.4, 75],
]

/** Those, and what the first questions and calls have brought. What follows is shared as it is paid. */
const pastEarnings = keep(() => {
  const consulted = firstCircles().flatMap(({ id: circleId }) =>
    listConsultEarnings(circleId).map(({ expertId: earnerId, amount, createdAt }) => ({
      circleId,
      earnerId,
      source: 'CONSULT' as const,
      amount,
      createdAt,
    })),
  )
  const older = settled.map(([circleId, earnerId, source, amount, days]) => ({
    circleId,
    earnerId,
    source,
    amount,
    createdAt: daysAgo(days),
  }))
  return [...older, ...consulted].flatMap(
    ({ createdAt, ...earned }, place) => toEarning({ ...earned, id: `past-${place}` }, createdAt) ?? [],
  )
})

export const listFees = (circleId: string): Fee[] =>
  orders.records.filter(isFee).flatMap((order) => {
    const { targetId, userId, type: source, payAmount, paidAt: createdAt } = order
    const amount = roundPrice(payAmount - refundOf(order))
    const isKept = targetId === circleId && createdAt && amount > 0
    return isKept ? [{ circleId, userId, source, amount, createdAt }] : []
  })

export const listEarnings = (circleId: string) =>
  [...pastEarnings.records, ...earnings.records].filter((earning) => earning.circleId === circleId)

export const listIncome = (circleId: string) => [...listFees(circleId), ...listEarnings(circleId)]

export const sumOf = (amounts: number[]) => roundPrice(amounts.reduce((sum, amount) => sum + amount, 0))

export const sumAmounts = (lines: { amount: number }[]) => sumOf(lines.map(({ amount }) => amount))

onOrderPaid((order) => {
  const { id, type, targetId, title: description, payAmount: amount } = order
  if (isFee(order))
    book({
      userId: findOwnerId(targetId),
      currency: 'income',
      amount,
      scene: 'earning',
      description,
      refId: id,
      orderId: id,
    })
  const circleId = type === 'COURSE' && findCourse(targetId)?.circleId
  const booked = ledger.records.find(({ scene, refId }) => scene === 'earning' && refId === id)
  if (circleId && booked)
    shareWithCircle({ id, circleId, earnerId: booked.userId, source: 'COURSE', amount: booked.amount })
})

onOrderUndone((order) => {
  undoSharing(order.id)
  if (!isFee(order) || !refundOf(order)) return
  const entry = {
    currency: 'income',
    scene: 'earning_refund',
    description: `退款：${order.title}`,
    refId: order.id,
  } as const
  book({ ...entry, userId: findOwnerId(order.targetId), amount: -refundOf(order) })
})
