import { Refusal } from '@server/base/answers'
import { later, waitForReview, withdrawFromReview } from '@server/base/later'
import { notify } from '@server/base/notify'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { type Membership, needCircle, tellAbout } from '@server/circles/browse/circles'
import { addEntryCheck, findMembership, removeMember } from '@server/circles/browse/memberships'
import { closeUnpaidOrders, listPaidOrders } from '@server/circles/browse/selling'
import { addRefundMeasure } from '@server/orders/afterSales/refundable'
import type { Order } from '@server/orders/order'
import { refundOrder } from '@server/orders/orders'
import { isRefundUnderWay } from '@/circles/browse/refund'
import { formatPrice } from '@/core/format'
import { firstRequests } from './firstRequests'
import { type RefundOffer, reckonRefund, reckonShare } from './offer'
import { makeRequest, type RefundRequest } from './requestRecord'

/** The newest first. */
export const refundRequests = keep(firstRequests)

export const findOpenRequest = ({ circleId, userId }: Pick<Membership, 'circleId' | 'userId'>) =>
  refundRequests.records.find(
    (one) => one.circleId === circleId && one.userId === userId && isRefundUnderWay(one),
  )

/** Somebody who was put out and came back would be put out again by the refund. */
addEntryCheck((circleId, userId) => {
  if (findOpenRequest({ circleId, userId })) throw new Refusal('你在本圈的退款正在处理，到账后可重新加入')
})

/** A request keeps the figures of its day, and what is bought while it waits goes back whole. */
function findShareToReturn(order: Order): number {
  const { targetId: circleId, userId, id, payAmount } = order
  const request = findOpenRequest({ circleId, userId })
  if (request) return request.shares[id] ?? payAmount
  const member = findMembership(circleId, userId)
  return member ? reckonShare(member, id) : 0
}
for (const type of ['CIRCLE_JOIN', 'CIRCLE_RENEW']) addRefundMeasure(type, findShareToReturn)

export function fileRequest(member: Membership, offer: RefundOffer, reason: string): RefundRequest {
  const request = makeRequest(member, offer, { reason })
  refundRequests.records.unshift(request)
  return request
}

const targetOf = ({ id }: RefundRequest) => ({ targetType: 'CIRCLE_REFUND', targetId: id })

function tellApplicant(request: RefundRequest, title: string, words: string): void {
  const circle = needCircle(request.circleId)
  const content = `${circle.name} · ${words}`
  tellAbout(circle, request.userId, {
    type: 'REFUND',
    category: 'TRADE',
    title,
    content,
    ...targetOf(request),
  })
}

/** The membership ends here and not before. What was bought while the request waited goes back whole. */
function payBack(request: RefundRequest): void {
  const { circleId, userId, shares } = request
  closeUnpaidOrders(circleId, userId)
  let boughtSince = 0
  for (const order of listPaidOrders(circleId, userId).toReversed()) {
    if (shares[order.id] === 0) continue
    if (!(order.id in shares)) boughtSince += order.payAmount
    order.circleRefundAmount = shares[order.id]
    refundOrder(order)
  }
  const membership = findMembership(circleId, userId)
  if (membership) removeMember(membership)
  Object.assign(request, { refundStatus: 'refunded', channelStatus: 'SUCCESS', refundedAt: daysAgo(0) })
  const more = boughtSince ? `申请后另付的 ${formatPrice(boughtSince)} 已全额退回。` : ''
  tellApplicant(
    request,
    '退款已原路退回',
    `${formatPrice(request.actualRefund)} 已退回原支付方式，成员身份随之结束。${more}`,
  )
}

const reviewIdOf = ({ id }: RefundRequest) => `circle-refund-${id}`
const nameRefund = ({ circleId }: RefundRequest) => `「${needCircle(circleId).name}」的退款`

function sendMoney(request: RefundRequest): void {
  const adminReviewedAt = daysAgo(0)
  Object.assign(request, { adminStatus: 'approved', adminReviewedAt, refundStatus: 'refunding' })
  later(`支付渠道确认${nameRefund(request)}`, () => payBack(request))
}

export function approveAsOwner(request: RefundRequest): void {
  Object.assign(request, { ownerStatus: 'approved', ownerReviewedAt: daysAgo(0), adminStatus: 'pending' })
  tellApplicant(request, '圈主已同意你的退款申请', '接下来由平台审核。')
  waitForReview({
    ...targetOf(request),
    id: reviewIdOf(request),
    title: nameRefund(request),
    userId: request.userId,
    approve: () => sendMoney(request),
    refuse: (adminRejectReason) =>
      Object.assign(request, { adminStatus: 'rejected', adminReviewedAt: daysAgo(0), adminRejectReason }),
  })
}

export function rejectAsOwner(request: RefundRequest, ownerRejectReason: string): void {
  Object.assign(request, { ownerStatus: 'rejected', ownerReviewedAt: daysAgo(0), ownerRejectReason })
  tellApplicant(request, '圈主驳回了你的退款申请', ownerRejectReason || '成员身份与权益不受影响。')
}

/** Who is put out forfeits nothing: they need not ask, and nobody decides on it. */
export function refundRemoved(member: Membership): void {
  closeUnpaidOrders(member.circleId, member.userId)
  const offer = reckonRefund(member)
  const request =
    findOpenRequest(member) ??
    (offer?.figures.actualRefund ? fileRequest(member, offer, '被移出圈子，按退款规则结算') : undefined)
  if (request && request.refundStatus !== 'refunding') {
    withdrawFromReview(reviewIdOf(request))
    Object.assign(request, { ownerStatus: 'approved', ownerReviewedAt: daysAgo(0) })
    tellApplicant(
      request,
      '你在圈内剩余的费用将退回',
      `${formatPrice(request.actualRefund)} 将退回原支付方式。`,
    )
    sendMoney(request)
  }
  const circle = needCircle(member.circleId)
  if (!request && !offer && circle.type !== 'FREE' && member.role === 'MEMBER')
    notify(member.userId, {
      type: 'REFUND',
      category: 'TRADE',
      title: `「${circle.name}」的剩余费用需人工核对`,
      content:
        '没有找到可以原路退回的订单。费用不会被没收，请联系平台客服核对；通过 Apple 购买的，请向 Apple 申请退款。',
    })
}

addPersonalData('orders', 'circleRefunds', { read: ownRecords(refundRequests, ['ownerRejectReason']).read })
