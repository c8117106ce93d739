import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { waitForReview } from '@server/base/later'
import { notify } from '@server/base/notify'
import { readBody } from '@server/base/readBody'
import { type Context, Hono } from 'hono'
import { isInstituteManagementRole } from '@/business/institute/vocabulary'
import { assess } from './assessment'
import { checkEligibility } from './eligibility'
import { listConfirmedDividends } from './finance'
import {
  describeExpiry,
  findMemberOf,
  listActiveMembers,
  type Member,
  members,
  needActiveMember,
  yearOf,
} from './members'
import { readChoice } from './readChoice'
import { describeMember } from './roster'
import { listTasks, setDueTasks, templates } from './tasks'

const readSeat = (value: unknown) => readChoice(value, ['LECTURE', 'STUDY'], '席位')

/** Also one that still waits for the management. */
function needOwnMembership(c: Context): Member {
  const member = findMemberOf(needUser(c).id)
  if (!member) throw new Refusal('你还不是研究院成员', 403, 403)
  return member
}

export const routes = new Hono()

routes.get('/institute/eligibility', (c) =>
  c.json(success(checkEligibility(needUser(c), readSeat(c.req.query('seatType'))))),
)

routes.post('/institute/members', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const known = findMemberOf(user.id)
  if (known)
    throw new Refusal(
      known.status === 'PENDING' ? '你的申请已提交，正在等待审核' : '你已是研究院成员，无需重复申请',
    )
  const seatType = readSeat(body.seatType)
  const role = readChoice(body.role, ['INITIATOR', 'TYPE_A', 'TYPE_B'], '成员身份')
  const missed = checkEligibility(user, seatType).checks.find(({ pass }) => !pass)
  if (missed) throw new Refusal(`尚未达到准入条件：${missed.label}`)

  const member: Member = {
    id: crypto.randomUUID(),
    userId: user.id,
    role,
    seatType,
    status: 'PENDING',
    lecturerLevel: 'NONE',
    joinYear: yearOf(), // not the phone's: seniority counts in the ranking
    feesPaid: 0,
  }
  members.records.push(member)
  for (const manager of listActiveMembers().filter((one) => isInstituteManagementRole(one.role)))
    notify(manager.userId, {
      type: 'SYSTEM',
      targetType: 'INSTITUTE_DESK',
      title: `${user.nickname}申请加入研究院`,
      content: '请到研究院管理端审核。',
    })
  return c.json(success(describeMember(member)))
})

routes.get('/institute/my', (c) => {
  const member = findMemberOf(needUser(c).id)
  return c.json(success(member && { ...describeMember(member), expireStatus: describeExpiry(member) }))
})

routes.get('/institute/my/tasks', (c) => {
  const member = needOwnMembership(c)
  setDueTasks(member)
  return c.json(success({ tasks: listTasks(member.userId), templates }))
})

/** Sent again, as after a lost answer, it changes nothing. */
routes.post('/institute/my/tasks/:id/complete', (c) => {
  const { userId } = needActiveMember(needUser(c).id)
  const task = listTasks(userId).find(({ id }) => id === c.req.param('id'))
  if (!task) throw new Refusal('任务不存在', 404, 404)
  if (task.status === 'PENDING') {
    Object.assign(task, { status: 'COMPLETED', completedAt: new Date().toISOString() })
    waitForReview({
      id: `institute-task-${task.id}`,
      targetType: 'INSTITUTE',
      title: `研究院任务「${task.title}」`,
      userId,
      approve: () => Object.assign(task, { status: 'VERIFIED' }),
      refuse: () => Object.assign(task, { status: 'PENDING', completedAt: undefined }),
    })
  }
  return c.json(success(task))
})

routes.get('/institute/my/assessment', (c) => {
  const { userId, joinYear } = needOwnMembership(c)
  return c.json(success(assess(userId, joinYear)))
})

routes.get('/institute/my/dividends', (c) => {
  const { userId } = needOwnMembership(c)
  return c.json(success({ dividends: listConfirmedDividends().filter((one) => one.userId === userId) }))
})
