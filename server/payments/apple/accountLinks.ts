import { findAccount, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { moveRights, rights } from '@server/base/rights'
import { orders } from '@server/orders/orders'
import { addCoins, getCoins, spendCoins } from '@server/payments/coins'
import { type Context, Hono } from 'hono'
import type { AccountLinkPreview, LinkStatus } from '@/payments/guestLink/accountLink'
import { needGuest } from './buyers'
import { purchases } from './purchases'

interface Proposal {
  preview: AccountLinkPreview
  confirmationToken: string
}

const proposals = keep((): Proposal[] => [])
type Link = Extract<LinkStatus, { status: 'COMPLETED' }>
const links = keep((): Link[] => [])

/** Whose purchases this account has taken over. */
export const listLinkedGuests = (accountId: string) =>
  links.records.filter((link) => link.targetReference === accountId).map((link) => link.sourceReference)

const findLink = (source: string, target: string) =>
  links.records.find((link) => link.sourceReference === source && link.targetReference === target)

const findGuestRights = (guestId: string) => rights.records.filter((right) => right.userId === guestId)

const rightNames: Partial<Record<string, string>> = {
  COURSE: '课程',
  CIRCLE: '圈子',
  VOICE_MINUTES: '语音时长',
}

const summarize = (guestId: string) => ({
  balanceCoin: getCoins(guestId),
  pointsBalance: 0,
  couponCount: 0,
  entitlements: findGuestRights(guestId).map(({ kind, targetId, until, refId }) => ({
    entitlementKey: refId,
    resourceType: rightNames[kind] ?? kind,
    resourceId: targetId || null,
    validUntil: until ?? null,
    unlimited: !until,
  })),
})

export const routes = new Hono()

routes.post('/auth/guest/account-link/preview', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const { contextId } = needGuest(body)
  if (body.expectedTargetUserId !== user.id) throw new Refusal('目标账号已变化', 409, 409)
  const isTaken = links.records.some((link) => link.sourceReference === contextId)
  const preview: AccountLinkPreview = {
    proposalId: crypto.randomUUID(),
    source: { accountReference: contextId },
    target: { accountReference: user.id, nickname: user.nickname },
    ...summarize(contextId),
    canConfirm: !isTaken && body.clientHasPendingPurchase !== true,
    reviewReasons: isTaken ? ['该游客购买账号已绑定到其他账号，请联系客服核对'] : [],
    verificationCoverage: 'SERVER_RECORDED_ONLY',
    expiresAt: new Date(Date.now() + 10 * 60_000).toISOString(),
  }
  const confirmationToken = crypto.randomUUID()
  proposals.records.push({ preview, confirmationToken })
  return c.json(success({ ...preview, confirmationToken }))
})

const reject = (c: Context, proposalId: unknown, reason: string) =>
  c.json(
    {
      code: 409,
      message: '本次绑定未采用',
      proposalId,
      confirmationOutcome: 'REJECTED_NOT_APPLIED',
      reason,
    },
    409,
  )

routes.post('/auth/guest/account-link/confirm', async (c) => {
  const user = needUser(c)
  const { proposalId, confirmationToken, ...body } = await readBody(c)
  const { contextId } = needGuest(body)
  const done = findLink(contextId, user.id)
  if (done) return c.json(success(done))
  const proposal = proposals.records.find(
    ({ preview, confirmationToken: token }) =>
      preview.proposalId === proposalId &&
      token === confirmationToken &&
      preview.source.accountReference === contextId &&
      preview.target.accountReference === user.id,
  )
  if (!proposal?.preview.canConfirm) return reject(c, proposalId, 'INVALID_CONFIRMATION')
  const { preview } = proposal
  if (new Date(preview.expiresAt) <= new Date()) return reject(c, proposalId, 'EXPIRED')
  const { balanceCoin, entitlements } = summarize(contextId)
  if (
    balanceCoin !== preview.balanceCoin ||
    JSON.stringify(entitlements) !== JSON.stringify(preview.entitlements)
  )
    return reject(c, proposalId, 'SNAPSHOT_CHANGED')

  const linkId = crypto.randomUUID()
  moveAll(contextId, user.id, linkId, balanceCoin)
  const link: Link = {
    status: 'COMPLETED',
    sourceReference: contextId,
    targetReference: user.id,
    linkId,
    transferredCoin: balanceCoin,
    transferredPoints: 0,
    completedAt: new Date().toISOString(),
  }
  links.records.push(link)
  return c.json(success(link))
})

function moveAll(guestId: string, userId: string, linkId: string, coins: number): void {
  const use = { scene: 'account_link', description: '接续游客购买' }
  const givenCoin = spendCoins(guestId, coins, { ...use, refId: `${linkId}-from` })
  addCoins(userId, coins, { ...use, refId: `${linkId}-to`, givenCoin })
  moveRights(guestId, userId)
  for (const record of [...orders.records, ...purchases.records])
    if (record.userId === guestId) record.userId = userId
}

routes.get('/auth/guest/account-link/status', (c) => {
  const user = findAccount(needUser(c).id)!
  const link = findLink(c.req.query('contextId') ?? '', user.id)
  return c.json(success(link ?? { status: 'NOT_LINKED' }))
})
