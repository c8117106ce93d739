import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { needRequestId, readBody } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { openTicket, type Ticket } from '@server/base/tickets'
import { getCoins } from '@server/payments/coins'
import { type Context, Hono } from 'hono'
import type { LedgerScope } from '@/core/purchaseIdentity/guestIdentity'
import type { PurchaseRecord } from '@/payments/apple/purchaseOwner'
import { findLedgerAccount, toReference } from './buyers'

/** What has been delivered after Apple was paid, with the buyer whose it is now. */
export const purchases = keep((): (PurchaseRecord & { userId: string })[] => [])

interface Feedback extends Ticket {
  purchaseAssociation: { kind: string; purchaseId: string; originUserId: string; requestId: string }
}

const feedback = keep((): Feedback[] => [])

interface Reader {
  userId: string
  ledgerScope: LedgerScope
}

/** Guests come with a token of their own ledger; accounts name it in the address. */
function needReader(c: Context): Reader {
  const { id } = needUser(c)
  const isSandbox = c.req.path.includes('/sandbox/') || toReference(id) !== id
  return { userId: toReference(id), ledgerScope: isSandbox ? 'SANDBOX' : 'PRODUCTION' }
}

const describe = ({ userId, ledgerScope }: Reader, answer: object) => {
  const testOnly = ledgerScope === 'SANDBOX'
  const balance = getCoins(findLedgerAccount(userId, ledgerScope).id)
  return success({ accountReference: userId, ledgerScope, testOnly, balance, ...answer })
}

const findOwn = ({ userId, ledgerScope }: Reader) =>
  purchases.records.filter((one) => one.userId === userId && one.ledgerScope === ledgerScope).reverse()

function findPurchase(c: Context, reader: Reader) {
  const { kind, id } = c.req.param()
  const purchase = findOwn(reader).find((one) => one.kind === kind && one.recordId === id)
  if (!purchase) throw new Refusal('未找到该购买记录', 404, 404)
  return purchase
}

export const routes = new Hono()

for (const place of ['', '/guest', '/sandbox']) {
  routes.get(`/apple-iap${place}/purchases`, (c) => {
    const reader = needReader(c)
    const own = findOwn(reader)
    const { items: records, total, page, pageSize } = cutPage(c, own)
    return c.json(describe(reader, { page, hasMore: total > page * pageSize, records }))
  })

  routes.get(`/apple-iap${place}/purchases/:kind/:id`, (c) => {
    const reader = needReader(c)
    return c.json(describe(reader, findPurchase(c, reader)))
  })

  routes.get(`/apple-iap${place}/purchase-feedback`, (c) => {
    const reader = needReader(c)
    return c.json(
      describe(reader, { records: feedback.records.filter((one) => one.userId === reader.userId) }),
    )
  })

  routes.post(`/apple-iap${place}/purchases/:kind/:id/feedback`, async (c) => {
    const reader = needReader(c)
    const { kind, recordId, originUserId } = findPurchase(c, reader)
    const body = await readBody(c)
    const requestId = needRequestId(body)
    const known = feedback.records.find(
      (one) => one.userId === reader.userId && one.purchaseAssociation.requestId === requestId,
    )
    const purchaseAssociation = { kind, purchaseId: recordId, originUserId, requestId }
    const ticket = known ?? Object.assign(openTicket(reader.userId, body, false), { purchaseAssociation })
    if (!known) feedback.records.push(ticket)
    return c.json(describe(reader, { success: true, id: ticket.id, originUserId }))
  })
}

addPersonalData('orders', 'applePurchases', { read: ownRecords(purchases).read })
addPersonalData('orders', 'purchaseFeedback', ownRecords(feedback))
