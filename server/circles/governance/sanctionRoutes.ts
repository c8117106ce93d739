import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readWords } from '@server/base/readBody'
import { newestFirst } from '@server/base/records'
import { needCircle } from '@server/circles/browse/circles'
import { needMember } from '@server/circles/browse/memberships'
import { needPermission } from '@server/circles/browse/permissions'
import { Hono } from 'hono'
import { appealLength, type GovernanceLogEntry, type SanctionRecord } from '@/circles/governance/sanction'
import { managedActs } from './acts'
import type { Sanction } from './sanctionRecord'
import { isAppealable, lodgeAppeal, sanctions, statusOf } from './sanctions'
import { configOf } from './settings'

function describeOwn(sanction: Sanction): SanctionRecord {
  const { userId, muteId, isLifted, auto = false, ...shown } = sanction
  return {
    ...shown,
    auto,
    circleName: needCircle(shown.circleId).name,
    status: statusOf(sanction),
    warningThreshold: configOf(shown.circleId).warningThreshold,
    appealable: isAppealable(sanction),
  }
}

const maskName = (userId: string) => `${[...describePerson(userId).nickname][0]}**`

function toLogEntry(sanction: Sanction): GovernanceLogEntry {
  const { id, userId, type, ruleText, auto = false, createdAt } = sanction
  return { id, type, ruleText, auto, createdAt, status: statusOf(sanction), memberMasked: maskName(userId) }
}

const listIn = (circleId: string) => sanctions.records.filter((one) => one.circleId === circleId)

export const routes = new Hono()

routes.get('/circle-governance/:id/log', (c) => {
  const { circleId } = needMember(c.req.param('id'), needUser(c).id)
  const acts = managedActs.records
    .filter((act) => act.circleId === circleId)
    .map(({ userId, ...act }) => ({ ...act, auto: false, memberMasked: maskName(userId) }))
    .reverse()
  const { items, ...page } = cutPage(c, [...acts, ...listIn(circleId).map(toLogEntry)].sort(newestFirst))
  return c.json(success({ items, ...page }))
})

routes.get('/circle-governance/:id/violations', (c) => {
  const { circleId } = needPermission(c.req.param('id'), needUser(c).id, 'member.discipline')
  const { items, ...page } = cutPage(c, listIn(circleId))
  const violations = items.map((one) => ({
    ...toLogEntry(one),
    userId: one.userId,
    appealStatus: one.appeal?.status,
  }))
  return c.json(success({ items: violations, ...page }))
})

routes.get('/circle-governance/my-sanctions', (c) => {
  const { id } = needUser(c)
  const circleId = c.req.query('circleId')
  const all = circleId ? listIn(circleId) : sanctions.records
  return c.json(success(all.filter(({ userId }) => userId === id).map(describeOwn)))
})

routes.post('/circle-governance/violations/:sanctionId/appeal', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  const sanction = sanctions.records.find(
    ({ id, userId }) => id === c.req.param('sanctionId') && userId === user.id,
  )
  if (!sanction) throw new Refusal('处理记录不存在', 404, 404)
  const content = readWords(body.content, '申诉理由', appealLength.most)
  if (content.length < appealLength.least) throw new Refusal(`申诉理由至少 ${appealLength.least} 个字`)
  const isSentAgain = sanction.appeal?.status === 'PENDING' && sanction.appeal.content === content
  if (isAppealable(sanction)) lodgeAppeal(sanction, content)
  else if (!isSentAgain)
    throw new Refusal(sanction.appeal ? '每次处理仅可申诉一次' : '已超过 72 小时的申诉期限', 409, 409)
  return c.json(success({ replyHours: 48 }))
})
