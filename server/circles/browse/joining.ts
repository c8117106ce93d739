import { currentUser, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { Hono } from 'hono'
import type { CircleJoinResult } from '@/circles/browse/membership'
import { needCircle } from './circles'
import { needInviteCode } from './inviteCodes'
import { askToJoin, closeRequest, findPendingRequest } from './joinRequests'
import {
  addMember,
  findMember,
  findMembership,
  findOwnerId,
  hasExpired,
  needEntry,
  needVisibleCircle,
} from './memberships'

/** Who has agreed to the rules of which circle. */
const agreements = keep(() => new Set<string>())
const toAgreement = (circleId: string, userId: string) => `${circleId} ${userId}`

/** Asked again, as after a lost answer, it answers the same. */
function joinForFree(circleId: string, userId: string, code?: string): CircleJoinResult {
  const circle = needCircle(circleId)
  const joined = { success: true, status: 'joined', message: '已加入圈子', circleId }
  if (findMember(circleId, userId)) return joined
  if (circle.type !== 'FREE') throw new Refusal('该圈子需付费加入')
  needEntry(circleId, userId)
  const invitation = code === undefined ? undefined : needInviteCode(circleId, userId, code)
  if (circle.requireRuleAck && !agreements.records.has(toAgreement(circleId, userId)))
    throw new Refusal('RULE_ACK_REQUIRED：请先阅读并确认圈规')

  if (circle.needApproval && !invitation) {
    askToJoin(circle, userId)
    return { success: true, status: 'pending', message: '申请已提交，等待圈主审核', circleId }
  }
  invitation?.uses.push({ userId, joinedAt: daysAgo(0) })
  const waiting = findPendingRequest(circleId, userId)
  if (waiting) closeRequest(waiting, findOwnerId(circleId))
  addMember(circleId, userId, { expireAt: null })
  return joined
}

export const routes = new Hono()

routes.post('/circles/:id/join', (c) => c.json(success(joinForFree(c.req.param('id'), needUser(c).id))))

routes.post('/circles/join-by-code', async (c) => {
  const { id } = needUser(c)
  const { circleId, code } = await readBody(c)
  return c.json(success(joinForFree(readText(circleId), id, readText(code))))
})

routes.get('/circles/:id/join/status', (c) => {
  const membership = findMembership(needCircle(c.req.param('id')).id, needUser(c).id)
  const expired = Boolean(membership && hasExpired(membership))
  const joined = Boolean(membership) && !expired
  const { role = null, joinedAt = null, expireAt = null } = membership ?? {}
  return c.json(success({ joined, expired, role: joined ? role : null, joinedAt, expireAt }))
})

routes.get('/circle-governance/:id/rules', (c) => {
  const { rules, requireRuleAck } = needVisibleCircle(c.req.param('id'), currentUser(c)?.id)
  return c.json(success({ rules: rules.map((rule, sortOrder) => ({ ...rule, sortOrder })), requireRuleAck }))
})

routes.post('/circle-governance/:id/rules/ack', (c) => {
  const { id: userId } = needUser(c)
  agreements.records.add(toAgreement(needCircle(c.req.param('id')).id, userId))
  return c.json(success())
})
