import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { needCircle, tellAbout } from '@server/circles/browse/circles'
import { findOwnerId, needMember, needRole } from '@server/circles/browse/memberships'
import { type Context, Hono } from 'hono'
import { type RefundRecord, usualFeeRate } from '@/circles/browse/refund'
import { toCents } from '@/core/format'
import { needOffer } from './offer'
import type { RefundRequest } from './requestRecord'
import { approveAsOwner, fileRequest, findOpenRequest, refundRequests, rejectAsOwner } from './requests'

function describeRequest({ shares, ...request }: RefundRequest): RefundRecord {
  const { nickname, avatar } = describePerson(request.userId)
  return {
    ...request,
    circleName: needCircle(request.circleId).name,
    userNickname: nickname,
    userAvatar: avatar,
  }
}

function needLeaver(c: Context) {
  const member = needMember(c.req.param('circleId') ?? '', needUser(c).id)
  if (member.role === 'OWNER') throw new Refusal('圈主不能退出自己的圈子')
  if (needCircle(member.circleId).type === 'FREE') throw new Refusal('这是免费圈子，没有可退的费用')
  if (findOpenRequest(member))
    throw new Refusal('已有一笔退款申请正在处理，可在「会员与售后」查看进度', 409, 409)
  return member
}

function listReceived(c: Context) {
  const { id } = needUser(c)
  return refundRequests.records.filter(({ circleId }) => findOwnerId(circleId) === id)
}

export const routes = new Hono()

routes.get('/circle-refund/preview/:circleId', (c) => {
  const { figures, shares } = needOffer(needLeaver(c))
  return c.json(success({ ...figures, feeRate: usualFeeRate, orderId: Object.keys(shares)[0] }))
})

routes.post('/circle-refund/apply/:circleId', async (c) => {
  const body = await readBody(c)
  const member = needLeaver(c)
  const offer = needOffer(member)
  if (toCents(Number(body.expectedActualRefund)) !== toCents(offer.figures.actualRefund))
    throw new Refusal('退款金额已变化，请重新确认', 409, 409)
  const request = fileRequest(member, offer, readText(body.reason).slice(0, 300))
  tellAbout(needCircle(member.circleId), findOwnerId(member.circleId), {
    category: 'TRADE',
    title: `${describePerson(member.userId).nickname}申请退出并退款`,
    fromUserId: member.userId,
    targetType: 'CIRCLE_EXIT_REQUEST',
    targetId: request.id,
  })
  return c.json(success(describeRequest(request)))
})

routes.get('/circle-refund/my', (c) => {
  const { id } = needUser(c)
  return c.json(success(refundRequests.records.filter(({ userId }) => userId === id).map(describeRequest)))
})

// Every refund here has gone back the way it was paid, so the old wallet has never held anything.
routes.get('/circle-refund/wallet', (c) => {
  needUser(c)
  return c.json(success({ balance: 0, transactions: [] }))
})

routes.get('/circle-refund/owner-pending', (c) => {
  const waiting = listReceived(c).filter(({ ownerStatus }) => ownerStatus === 'pending')
  return c.json(success(waiting.map(describeRequest)))
})

routes.get('/circle-refund/owner-reviewed', (c) => {
  const offset = readWhole(c.req.query('offset'), 0, 100_000) ?? 0
  const limit = readWhole(c.req.query('limit'), 1, 200) ?? 20
  const reviewed = listReceived(c)
    .filter(({ ownerReviewedAt }) => ownerReviewedAt)
    .sort((one, other) => String(other.ownerReviewedAt).localeCompare(String(one.ownerReviewedAt)))
  return c.json(success(reviewed.slice(offset, offset + limit).map(describeRequest)))
})

routes.post('/circle-refund/:id/owner-review', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  const request = refundRequests.records.find(({ id }) => id === c.req.param('id'))
  if (!request) throw new Refusal('申请不存在', 404, 404)
  needRole(request.circleId, user.id, ['OWNER'])
  if (request.ownerStatus !== 'pending') throw new Refusal('该申请已处理', 409, 409)
  if (typeof body.approve !== 'boolean') throw new Refusal('请选择同意或拒绝')
  if (body.approve) approveAsOwner(request)
  else rejectAsOwner(request, readText(body.rejectReason))
  return c.json(success(describeRequest(request)))
})
