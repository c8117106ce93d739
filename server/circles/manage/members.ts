import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { type Membership, needCircle, tellAbout } from '@server/circles/browse/circles'
import { shareRateOf, shareRates } from '@server/circles/browse/guestShares'
import { findMember, listMembers, needMember, removeMember } from '@server/circles/browse/memberships'
import { needPermission } from '@server/circles/browse/permissions'
import { expelMember } from '@server/circles/governance/sanctions'
import { Hono } from 'hono'
import { needOfficer } from './access'
import { listEarnings, sumOf } from './income'

const appointments = [
  ['ADMIN', '成为圈子管理员'],
  ['GUEST', '成为圈子嘉宾'],
  ['MEMBER', '改任普通成员'],
] as const

/** The member whom a call is about. */
export function needListed(circleId: string, userId: string) {
  const member = findMember(circleId, userId)
  if (!member) throw new Refusal('该成员已不在圈子中', 404, 404)
  return member
}

export const routes = new Hono()

routes.put('/circles/:id/members/:userId/role', async (c) => {
  const { role: asked } = await readBody(c)
  const { circleId, userId } = needOfficer(c, 'member.role')
  const member = needListed(circleId, c.req.param('userId'))
  const [role, status = ''] = appointments.find(([one]) => one === asked) ?? []
  if (!role) throw new Refusal('角色无效')
  if (member.role === 'OWNER') throw new Refusal('圈主的角色不能更改')
  if (member.role !== role) {
    tellAbout(needCircle(circleId), member.userId, { title: `你已${status}`, fromUserId: userId })
  }
  member.role = role
  return c.json(success({ role }))
})

/** Without a fee there is nothing to reckon, and so nothing to ask for. */
function leave(member: Membership): void {
  if (member.role === 'OWNER') throw new Refusal('圈主不能退出自己的圈子')
  if (needCircle(member.circleId).type !== 'FREE') throw new Refusal('付费圈子请先申请退款')
  removeMember(member)
}

routes.delete('/circles/:id/members/:userId', (c) => {
  const { id } = needUser(c)
  if (c.req.param('userId') === id) {
    leave(needMember(c.req.param('id'), id))
    return c.json(success())
  }
  const { circleId } = needOfficer(c, 'member.remove')
  const member = needListed(circleId, c.req.param('userId'))
  if (member.role === 'OWNER') throw new Refusal('不能移出圈主')
  expelMember(member)
  return c.json(success())
})

routes.get('/circle-backend/guests', (c) => {
  const { circleId } = needOfficer(c, 'dashboard.view')
  const earnings = listEarnings(circleId)
  const guests = listMembers(circleId)
    .filter(({ role }) => role === 'GUEST')
    .map((guest) => ({
      id: guest.id,
      userId: guest.userId,
      user: describePerson(guest.userId),
      shareRate: shareRateOf(guest),
      totalEarned: sumOf(
        earnings.filter(({ earnerId }) => earnerId === guest.userId).map(({ guestShare }) => guestShare),
      ),
    }))
  return c.json(success(guests))
})

routes.put('/circle-backend/guests/:userId/share-rate', async (c) => {
  const body = await readBody(c)
  const { circleId, userId } = needPermission(readText(body.circleId), needUser(c).id, 'funds.manage')
  const guest = needListed(circleId, c.req.param('userId'))
  const shareRate = typeof body.shareRate === 'number' ? readWhole(body.shareRate, 0, 100) : undefined
  if (guest.role !== 'GUEST') throw new Refusal('该成员不是嘉宾')
  if (shareRate === undefined) throw new Refusal('比例需在 0-100 之间')
  if (shareRate !== shareRateOf(guest))
    tellAbout(needCircle(circleId), guest.userId, {
      title: `你的分账比例已调整为 ${shareRate}%`,
      category: 'TRADE',
      fromUserId: userId,
    })
  shareRates.records.set(guest.id, shareRate)
  return c.json(success({ shareRate }))
})
