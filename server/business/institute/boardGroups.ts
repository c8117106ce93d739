import {
  academyId,
  calligrapherId,
  currentUser,
  describePerson,
  findAccount,
  grantRole,
  needAccount,
} from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { chengBoheng, guHuaizhi, heYiqin, luZhibai, suMing, wuLi, zhouWanqing } from '@server/base/authors'
import { readBody, readText, readWhole, readWords } from '@server/base/readBody'
import { daysAgo, doFirst, keep } from '@server/base/records'
import { circles, findCircle } from '@server/circles/browse/circles'
import { closeRequest, joinRequests } from '@server/circles/browse/joinRequests'
import {
  addEntryCheck,
  addMember,
  findMember,
  listMembers,
  removeMember,
} from '@server/circles/browse/memberships'
import { Hono } from 'hono'
import { findActiveMember, needActiveMember, needManager } from './members'

/** Who is in it is known to its circle alone. */
interface BoardGroup {
  id: string
  circleId: string
  name: string
  topic: string
  leaderId: string
  memberLimit: number
  status: 'ACTIVE' | 'DISBANDED'
}

type Plan = Pick<BoardGroup, 'id' | 'name' | 'topic' | 'leaderId' | 'memberLimit'>

function found(plan: Plan, companions: string[] = []): BoardGroup {
  const circleId = `board-${plan.id}`
  if (!findCircle(circleId))
    circles.records.push({
      id: circleId,
      name: plan.name,
      intro: '研究院私董会小组。每期一位成员出题，全组共拆；所谈不出此门。',
      cover: '',
      tags: ['私董会'],
      type: 'FREE',
      price: 0,
      needApproval: true,
      isPrivate: true,
      announcement: plan.topic && `本期议题：${plan.topic}`,
      rules: [],
      requireRuleAck: false,
      createdAt: daysAgo(0),
    })
  addMember(circleId, plan.leaderId, { role: 'OWNER' })
  grantRole(needAccount(plan.leaderId), 'CIRCLE_OWNER', circleId)
  for (const userId of companions) addMember(circleId, userId)
  return { ...plan, circleId, status: 'ACTIVE' }
}

const groups = keep(() => [
  found(
    {
      id: '2891',
      name: '开课切磋会',
      topic: '一门五十天的课，学员总在第二周掉队，怎么办',
      leaderId: calligrapherId,
      memberLimit: 8,
    },
    [wuLi.id, zhouWanqing.id, luZhibai.id],
  ),
  found(
    {
      id: '2892',
      name: '驿站经营会',
      topic: '免费的会讲坐满了人，房租从哪里来',
      leaderId: guHuaizhi.id,
      memberLimit: 6,
    },
    [academyId, suMing.id, heYiqin.id, chengBoheng.id, wuLi.id],
  ),
])
doFirst(() => void groups.records)

addEntryCheck((circleId, userId) => {
  const group = groups.records.find((one) => one.circleId === circleId)
  if (!group) return
  if (group.status !== 'ACTIVE') throw new Refusal('圈子不存在或已解散', 404, 404)
  needActiveMember(userId)
  if (listMembers(circleId).length >= group.memberLimit) throw new Refusal('小组已满员')
})

const describeGroup = (group: BoardGroup, userId: string) => ({
  ...group,
  leader: describePerson(group.leaderId),
  memberCount: listMembers(group.circleId).length,
  joined: Boolean(findMember(group.circleId, userId)),
})

export const routes = new Hono()

/** A visitor is refused like any stranger, and not sent to sign in: the public roster asks this too. */
routes.get('/institute/board-groups', (c) => {
  const { userId } = needActiveMember(currentUser(c)?.id)
  return c.json(success({ items: groups.records.map((group) => describeGroup(group, userId)) }))
})

routes.post('/institute/manage/board-groups', async (c) => {
  const { userId } = needManager(c)
  const body = await readBody(c)
  const name = readWords(body.name, '组名', 30)
  const topic = readText(body.topic).slice(0, 60)
  const leaderId = readText(body.leaderId)
  const memberLimit = readWhole(body.memberLimit, 6, 20)
  if (!memberLimit) throw new Refusal('人数上限须在 6 至 20 人之间')
  if (findActiveMember(leaderId)?.seatType !== 'LECTURE') throw new Refusal('组长须为讲席（LECTURE）成员')

  const namesake = groups.records.find((one) => one.name === name && one.status === 'ACTIVE')
  const isSentAgain =
    namesake?.leaderId === leaderId && namesake.topic === topic && namesake.memberLimit === memberLimit
  if (namesake && !isSentAgain) throw new Refusal('已有同名小组')
  const group = namesake ?? found({ id: crypto.randomUUID(), name, topic, leaderId, memberLimit })
  if (!namesake) groups.records.unshift(group)
  return c.json(success(describeGroup(group, userId)))
})

/** The circle's record stays for what refers to it, but nobody is in it or can look at it. */
routes.put('/institute/manage/board-groups/:id/disband', (c) => {
  const { userId } = needManager(c)
  const group = groups.records.find(({ id }) => id === c.req.param('id'))
  if (!group) throw new Refusal('小组不存在', 404, 404)
  group.status = 'DISBANDED'
  for (const request of joinRequests.records)
    if (request.circleId === group.circleId && request.status === 'PENDING')
      closeRequest(request, userId, '小组已解散')
  for (const membership of listMembers(group.circleId)) {
    removeMember(membership)
    const account = findAccount(membership.userId)
    if (account) account.roles = account.roles.filter(({ bindId }) => bindId !== group.circleId)
  }
  return c.json(success(describeGroup(group, userId)))
})
