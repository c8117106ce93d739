import { describeRank } from '@server/account/growth/standing'
import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { notify } from '@server/base/notify'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { isBlockedBetween } from '@server/content/marks'
import { Hono } from 'hono'
import {
  bonds,
  countPoints,
  findBond,
  invitations,
  isAbove,
  listDisciples,
  needInviter,
  sumPoints,
} from './bonds'

function describeMentor(id: string) {
  const { level, levelName } = describeRank(id)
  return {
    mentorNickname: describePerson(id).nickname,
    mentorTitle: levelName,
    mentorLevel: level,
    discipleCount: listDisciples(id).length,
  }
}

export const routes = new Hono()

routes.get('/mentorship/my-mentor', (c) => {
  const bond = findBond(needUser(c).id)
  if (!bond) return c.json(success(null))
  return c.json(
    success({ ...describeMentor(bond.mentorId), since: bond.since, myContributedPoints: countPoints(bond) }),
  )
})

routes.get('/mentorship/my-disciples', (c) => {
  const own = listDisciples(needUser(c).id)
  const graduatedCount = own.filter(({ graduatedAt }) => graduatedAt).length
  return c.json(
    success({
      disciples: own.map((bond) => ({
        discipleNickname: describePerson(bond.discipleId).nickname,
        status: bond.graduatedAt ? 'GRADUATED' : 'ACTIVE',
        level: describeRank(bond.discipleId).level,
        contributedPoints: countPoints(bond),
      })),
      summary: { totalPoints: sumPoints(own), activeCount: own.length - graduatedCount, graduatedCount },
    }),
  )
})

routes.post('/mentorship/invite', (c) => {
  const inviteToken = crypto.randomUUID()
  invitations.records.set(inviteToken, needUser(c).id)
  return c.json(success({ inviteToken }))
})

routes.get('/mentorship/invite/:token', (c) =>
  c.json(success(describeMentor(needInviter(c.req.param('token'))))),
)

routes.post('/mentorship/accept', async (c) => {
  const { id, nickname } = needUser(c)
  const body = await readBody(c)
  const mentorId = needInviter(readText(body.token))
  const pledge = readText(body.pledge)
  if (mentorId === id) throw new Refusal('不能拜自己为师')
  const bond = findBond(id)
  if (bond?.mentorId === mentorId) return c.json(success(describeMentor(mentorId))) // sent again after a lost answer
  if (bond) throw new Refusal('你已有师父，需先出师方可再拜新师')
  if (isAbove(id, mentorId)) throw new Refusal('不能拜自己门下的弟子为师')
  if (isBlockedBetween(id, mentorId)) throw new Refusal('暂时无法拜对方为师', 403, 403)
  if (pledge.length > 60) throw new Refusal('拜师寄语不能超过60个字')
  bonds.records.push({ mentorId, discipleId: id, pledge, since: daysAgo(0), oldPoints: 0 })
  notify(mentorId, {
    type: 'SYSTEM',
    targetType: 'MENTORSHIP',
    fromUserId: id,
    title: `${nickname}拜入你的师门`,
    content: pledge || '弟子的每一分精进，都将记入你的传道值。',
  })
  return c.json(success(describeMentor(mentorId)))
})

routes.post('/mentorship/graduate', (c) => {
  const bond = findBond(needUser(c).id)
  if (!bond) throw new Refusal('你还没有师父')
  bond.graduatedAt = daysAgo(0)
  return c.json(success())
})

routes.get('/mentorship/ranking', (c) => {
  const ranked = [...new Set(bonds.records.map(({ mentorId }) => mentorId))]
    .map((id) => ({ ...describeMentor(id), mentorshipPoints: sumPoints(listDisciples(id)) }))
    .sort((one, other) => other.mentorshipPoints - one.mentorshipPoints)
  return c.json(success(ranked.slice(0, 50)))
})
