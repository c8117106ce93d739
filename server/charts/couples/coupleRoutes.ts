import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { notify } from '@server/base/notify'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, newestFirst } from '@server/base/records'
import { findChart } from '@server/charts/paipan'
import { type Context, Hono } from 'hono'
import type { CoupleChart, CoupleChartSummary, CoupleInvite, SentInvite } from '@/charts/couple/couple'
import { type Couple, couples, findParty, type Party, statusOf } from './couples'

export const routes = new Hono()

const nicknameOf = (party?: Party) => (party ? describePerson(party.userId).nickname : '')

/** Who asks, with the birth of the record that they have picked. */
async function readParty(c: Context): Promise<Party> {
  const userId = needUser(c).id
  const record = await findChart(c, (await readBody(c)).myRecordId)
  if (record.userId !== userId || record.tool !== 'bazi') throw new Refusal('请选择自己的八字排盘记录')
  return { userId, birth: record.body }
}

/** Whose first answer was lost gets the same invitation again, as long as it stands. */
function openInvite(initiator: Party, requestId: string): Couple {
  const known = couples.records.find(
    (one) => requestId && one.requestId === requestId && one.initiator.userId === initiator.userId,
  )
  if (known && !known.initiator.hasLeft && statusOf(known) === 'PENDING_INVITE') return known
  const [id, token] = [crypto.randomUUID(), crypto.randomUUID().replaceAll('-', '')]
  const couple = { id, token, initiator, requestId, createdAt: daysAgo(0) }
  couples.records.push(couple)
  return couple
}

/** Deleting an invitation that nobody has accepted takes it back. */
function findInvite(c: Context): Couple {
  const couple = couples.records.find(({ token }) => token === c.req.param('token'))
  if (!couple || (couple.initiator.hasLeft && !couple.partner))
    throw new Refusal('邀请不存在或已撤回', 404, 404)
  return couple
}

const closedTexts = {
  AUTHORIZED: '这次合盘已经授权完成',
  REJECTED: '这次邀请已被婉拒',
  EXPIRED: '邀请已过期',
}

function needOpenTo(couple: Couple, userId: string): void {
  if (couple.initiator.userId === userId) throw new Refusal('这是你自己发起的邀请，请把链接发给 TA')
  const status = statusOf(couple)
  if (status !== 'PENDING_INVITE') throw new Refusal(closedTexts[status])
}

function findOwnChart(c: Context): { couple: Couple; own: Party } {
  const userId = needUser(c).id
  const couple = couples.records.find(({ id }) => id === c.req.param('id'))
  if (!couple) throw new Refusal('合盘不存在', 404, 404)
  const own = findParty(couple, userId)
  if (!own) throw new Refusal('无权查看这份合盘', 403, 403)
  return { couple, own }
}

routes.post('/paipan/couple/invite', async (c) => {
  const initiator = await readParty(c)
  const { id, token } = openInvite(initiator, readText((await readBody(c)).requestId))
  const shareUrl = `${new URL(c.req.url).origin}/h5/pkg-paipan/couple/accept?token=${token}`
  return c.json(success({ id, inviteToken: token, shareUrl } satisfies SentInvite))
})

routes.get('/paipan/couple/invite/:token', (c) => {
  const couple = findInvite(c)
  const status = statusOf(couple)
  const invite: CoupleInvite = {
    status,
    expired: status === 'EXPIRED',
    initiatorNickname: nicknameOf(couple.initiator),
  }
  return c.json(success(invite))
})

routes.post('/paipan/couple/:token/accept', async (c) => {
  const partner = await readParty(c)
  const couple = findInvite(c)
  // Whose first answer was lost gets the same chart.
  if (couple.partner?.userId !== partner.userId) {
    needOpenTo(couple, partner.userId)
    couple.partner = partner
    notify(couple.initiator.userId, {
      type: 'SYSTEM',
      targetType: 'COUPLE',
      title: '合婚报告已生成',
      content: `${nicknameOf(partner)}已授权合盘，可在「我的合盘」中查看报告。`,
    })
  }
  return c.json(success({ chartId: couple.id }))
})

routes.post('/paipan/couple/:token/reject', (c) => {
  const userId = needUser(c).id
  const couple = findInvite(c)
  if (!couple.isRejected) needOpenTo(couple, userId)
  couple.isRejected = true
  return c.json(success())
})

routes.get('/paipan/couple/mine', (c) => {
  const userId = needUser(c).id
  const summaries = couples.records.flatMap((couple): CoupleChartSummary[] => {
    const own = findParty(couple, userId)
    if (!own || own.hasLeft) return []
    const { id, initiator, partner, createdAt } = couple
    const [role, other] =
      own === initiator ? (['initiator', partner] as const) : (['partner', initiator] as const)
    return [{ id, role, otherNickname: nicknameOf(other), status: statusOf(couple), createdAt }]
  })
  return c.json(success(summaries.sort(newestFirst)))
})

routes.get('/paipan/couple/:id', async (c) => {
  const { couple, own } = findOwnChart(c)
  if (own.hasLeft) throw new Refusal('这份合盘已删除', 404, 404)
  const { id, initiator, partner } = couple
  const chart: CoupleChart = {
    id,
    status: statusOf(couple),
    initiatorNickname: nicknameOf(initiator),
    partnerNickname: nicknameOf(partner),
    analysisContent: partner
      ? (await import('./coupleReport')).writeCoupleReport(initiator.birth, partner.birth)
      : '',
  }
  return c.json(success(chart))
})

routes.delete('/paipan/couple/:id', (c) => {
  findOwnChart(c).own.hasLeft = true
  return c.json(success())
})
