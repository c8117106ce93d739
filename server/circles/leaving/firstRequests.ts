import { readerId } from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { sowEntries } from '@server/base/ledger'
import { daysAgo } from '@server/base/records'
import { firstCircles, firstMemberships } from '@server/circles/browse/firstCircles'
import { findOwnerId } from '@server/circles/browse/memberships'
import type { Order } from '@server/orders/order'
import { sowOrders } from '@server/orders/orders'
import { needOffer } from './offer'
import { makeRequest, type RefundRequest } from './requestRecord'

const [busy, beginner, turnedDown] = [fellows[24].id, fellows[35].id, fellows[17].id]

/** What the first members have paid. The reader has bought from Apple, so that refund is checked by hand. */
const firstOrders = () =>
  firstCircles()
    .filter(({ price }) => price)
    .flatMap(({ id: targetId, name, cover, price }) =>
      firstMemberships()
        .filter((one) => one.circleId === targetId && one.role === 'MEMBER')
        .map(
          ({ id, userId, joinedAt }): Order => ({
            id: `5b8e2c70-9d41-4a63-8f05-${id.replace('-', '').padStart(12, '0')}`,
            userId,
            type: 'CIRCLE_JOIN',
            targetId,
            title: `加入圈子 · ${name}`,
            cover,
            skuId: '',
            quantity: 1,
            amount: price,
            payAmount: price,
            originalAmount: price,
            status: 'PAID',
            payMethod: userId === readerId ? 'APPLE' : 'WECHAT',
            createdAt: joinedAt,
            paidAt: joinedAt,
          }),
        ),
    )

sowOrders(firstOrders)
sowEntries(() =>
  firstOrders().map(({ id, targetId, payAmount: amount, title: description, createdAt }) => ({
    ...{ id, refId: id, orderId: id, createdAt, amount, description },
    userId: findOwnerId(targetId),
    currency: 'income',
    scene: 'earning',
  })),
)

function askedBy(userId: string, given: Partial<RefundRequest>): RefundRequest {
  const member = firstMemberships().find((one) => one.circleId === '101' && one.userId === userId)!
  return makeRequest(member, needOffer(member), given)
}

export const firstRequests = (): RefundRequest[] => [
  askedBy(beginner, {
    id: 'TK1004',
    reason: '内容不符合预期：以为会从排盘讲起，进来才知道要先读过《子平真诠》。',
    createdAt: daysAgo(0.2),
  }),
  askedBy(busy, {
    id: 'TK1003',
    reason: '时间不够用：换了工作，周三晚上总在加班，拆例已经缺了六次。',
    createdAt: daysAgo(0.9),
  }),
  askedBy(turnedDown, {
    id: 'TK1002',
    reason: '误购',
    ownerStatus: 'rejected',
    ownerRejectReason: '已私信问过，是想换一个账号而不是退出，平台可以协助迁移。',
    createdAt: daysAgo(6),
    ownerReviewedAt: daysAgo(5.5),
  }),
  makeRequest(
    { circleId: '102', userId: readerId },
    {
      figures: {
        paidAmount: 99,
        dailyCost: 0.27,
        usedDays: 61,
        refundBase: 82.5,
        feeAmount: 16.5,
        actualRefund: 66,
      },
      shares: {},
    },
    {
      id: 'TK1001',
      reason: '时间不够用：想先把八字学扎实。',
      ownerStatus: 'approved',
      adminStatus: 'approved',
      refundStatus: 'refunded',
      channelStatus: 'SUCCESS',
      createdAt: daysAgo(27.6),
      ownerReviewedAt: daysAgo(27.4),
      adminReviewedAt: daysAgo(27.1),
      refundedAt: daysAgo(27),
    },
  ),
]
