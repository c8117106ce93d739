import { grantRole, needAccount } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { notify } from '@server/base/notify'
import { readBody, readText } from '@server/base/readBody'
import { type Context, Hono } from 'hono'
import {
  instituteManagementRoles,
  instituteRoleLabels,
  isInstituteManagementRole,
  lecturerLevelLabels,
  lecturerPath,
} from '@/business/institute/vocabulary'
import { events } from './events'
import {
  describeExpiry,
  endOfYear,
  listActiveMembers,
  type Member,
  members,
  needManager,
  yearOf,
} from './members'
import { readChoice } from './readChoice'
import { describeMember } from './roster'

async function readDecision(c: Context, status: Member['status']) {
  needManager(c)
  const body = await readBody(c)
  const member = members.records.find((one) => one.id === c.req.param('id') && one.status === status)
  if (!member) throw new Refusal(status === 'PENDING' ? '该申请已处理' : '该成员已不在册')
  const tell = (title: string, content: string) =>
    notify(member.userId, { type: 'AUDIT', targetType: 'INSTITUTE', title, content })
  return { member, body, tell }
}

export const routes = new Hono()

routes.get('/institute/manage/overview', (c) => {
  needManager(c)
  const active = listActiveMembers()
  return c.json(
    success({
      totalMembers: members.records.length,
      activeMembers: active.length,
      expiringMembers: active.filter((member) => describeExpiry(member).isExpiring).length,
      yearEvents: events.records.filter(({ scheduleAt }) => yearOf(scheduleAt) === yearOf()).length,
      yearRevenue: 0,
    }),
  )
})

routes.get('/institute/manage/pending-members', (c) => {
  needManager(c)
  return c.json(success(members.records.filter(({ status }) => status === 'PENDING').map(describeMember)))
})

routes.put('/institute/manage/members/:id/approve', async (c) => {
  const { member, body, tell } = await readDecision(c, 'PENDING')
  if (readChoice(body.status, ['ACTIVE', 'REJECTED'], '审核结果') === 'REJECTED') {
    members.records = members.records.filter((one) => one !== member)
    tell('研究院入会申请未通过', readText(body.reason) || '感谢你的申请，欢迎日后再次提交。')
    return c.json(success())
  }
  Object.assign(member, { status: 'ACTIVE', expireAt: endOfYear(yearOf()) })
  grantRole(needAccount(member.userId), 'INSTITUTE_MEMBER')
  tell('研究院入会申请已通过', '会籍已生效，可在会籍中心查看。')
  return c.json(success(describeMember(member)))
})

/** Each office has one holder: whoever had it is again the member that they were before. */
routes.put('/institute/manage/members/:id/role', async (c) => {
  const { member, body, tell } = await readDecision(c, 'ACTIVE')
  const role = readChoice(body.role, instituteManagementRoles, '管理层角色')
  if (member.role !== role) {
    for (const former of members.records.filter((one) => one.role === role))
      former.role = former.roleBefore ?? (former.seatType === 'LECTURE' ? 'TYPE_A' : 'TYPE_B')
    if (!isInstituteManagementRole(member.role)) member.roleBefore = member.role
    member.role = role
    tell(`你已被任命为研究院${instituteRoleLabels[role].label}`, '可从会籍中心进入管理端。')
  }
  return c.json(success(describeMember(member)))
})

routes.put('/institute/manage/members/:id/recommend', async (c) => {
  const { member, body, tell } = await readDecision(c, 'ACTIVE')
  const level = readChoice(body.lecturerLevel, lecturerPath, '讲师等级')
  if (member.lecturerLevel !== level)
    tell(`你的讲师等级已定为${lecturerLevelLabels[level].label}`, '可在会籍中心查看。')
  member.lecturerLevel = level
  return c.json(success(describeMember(member)))
})
