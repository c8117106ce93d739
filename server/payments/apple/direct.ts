import { findAccount } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { listOrderKinds } from '@server/orders/orderKinds'
import { addOrder, markPaid } from '@server/orders/orders'
import { Hono } from 'hono'
import type { LedgerScope } from '@/core/purchaseIdentity/guestIdentity'
import type { DirectDeliveryResult } from '@/payments/apple/delivery'
import { listLinkedGuests } from './accountLinks'
import { findCharge } from './appStore'
import { type Buyer, environmentOf, findLedgerAccount, openGuestSession, readBuyer } from './buyers'
import { needCharge } from './coins'
import { type DirectOffer, findDirectOffer } from './products'
import { purchases } from './purchases'

/** An item that is reserved for one buyer, and delivered when Apple has been paid. */
interface Intent {
  intentId: string
  ownerUserId: string
  offer: DirectOffer
  subjectId?: string
  /** What becomes that record on delivery. */
  draft?: unknown
  status: 'CREATED' | 'FULFILLED' | 'REFUNDED' | 'REVOKED' | 'REFUND_REVIEW'
  transactionId?: string
  orderId?: string
  ledgerScope?: LedgerScope
}

export const intents = keep((): Intent[] => [])

/** Which item is which product. It changes when an item is mapped anew. */
const mappingRevision = 'm1'

export const routes = new Hono()

routes.get('/apple-iap/direct/catalog', (c) => {
  const { businessType = '', targetId = '' } = c.req.query()
  let offer: DirectOffer
  try {
    offer = findDirectOffer(businessType, targetId)
  } catch {
    return c.json(success({ configured: false, items: [] }))
  }
  const { productId, productType, title, rules } = offer
  const item = { businessType, targetId, productId, productType, mappingRevision, title, rules }
  return c.json(success({ configured: true, items: [item] }))
})

routes.get('/apple-iap/direct/options', (c) => {
  const listings = listOrderKinds().map(([, { apple }]) => apple)
  const options = listings.find((one) => one?.businessType === c.req.query('businessType'))?.listOptions?.()
  if (!options) throw new Refusal('该商品暂未开放购买')
  return c.json(success(options))
})

/** A buyer may use what they have bought, and what a guest has bought who is linked to them. */
const idsOf = ({ id }: Buyer) => [id, ...listLinkedGuests(id)]

function findIntent(buyer: Buyer, intentId: unknown): Intent {
  const intent = intents.records.find(
    (one) => one.intentId === intentId && idsOf(buyer).includes(one.ownerUserId),
  )
  if (!intent) throw new Refusal('未找到原购买用途', 404, 404)
  return intent
}

const isFor = ({ offer, subjectId = '', draft }: Intent, body: Record<string, unknown>) =>
  offer.businessType === body.businessType &&
  offer.targetId === body.targetId &&
  (subjectId === readText(body.subjectId) ||
    (draft !== undefined && JSON.stringify(draft) === JSON.stringify(body.reportDraft)))

function deliver(intent: Intent, transactionId: string, buyer: Buyer): void {
  if (intent.status !== 'CREATED') return
  const { offer, ownerUserId, subjectId } = intent
  if (intents.records.some((one) => one.transactionId === transactionId))
    throw new Refusal('该 Apple 交易已用于另一项内容', 409, 409)
  const { ledgerScope, paidAt } = needCharge(transactionId, offer.productId, idsOf(buyer))
  const account = findLedgerAccount(buyer.id, ledgerScope)
  if (subjectId && intent.draft) offer.keepDraft?.(intent.draft, subjectId, account.id)
  const { orderType: type, targetId, title, cover, price } = offer
  const order = addOrder(account, { type, targetId, subjectId, title, cover, amount: price })
  markPaid(order, 'APPLE', transactionId)
  Object.assign(intent, { status: 'FULFILLED', transactionId, orderId: order.id, ledgerScope })
  purchases.records.push({
    kind: 'DIRECT',
    recordId: intent.intentId,
    userId: buyer.id,
    originUserId: ownerUserId,
    ledgerScope,
    productLabel: title,
    backendOrderNo: order.id,
    cashAmount: price,
    currency: 'CNY',
    paymentStatus: 'APPLE_VERIFIED',
    deliveryStatus: 'FULFILLED',
    refundStatus: 'NONE_RECORDED',
    paidAt,
    verifiedAt: order.paidAt,
  })
}

/** What was delivered, said again as often as somebody asks. */
function describeDelivery(intent: Intent, { id, guest }: Buyer): DirectDeliveryResult {
  const { intentId, ownerUserId, offer, subjectId, transactionId, orderId, ledgerScope } = intent
  if (!transactionId || !orderId || !ledgerScope) throw new Refusal('原购买尚未交付')
  const { businessType, productType, productId } = offer
  const targetId = offer.nameTarget?.(offer.targetId, subjectId ?? '') ?? offer.targetId
  return {
    success: true,
    intentId,
    accountReference: id,
    ownerUserId,
    productType,
    mappingRevision,
    transactionId,
    productId,
    fulfillment: { businessType, targetId, orderId, granted: true, subjectId },
    environment: environmentOf(ledgerScope),
    ledgerScope,
    guestSession: guest && openGuestSession(guest, ledgerScope),
  }
}

for (const place of ['', '/guest']) {
  routes.post(`/apple-iap/direct${place}/quote`, async (c) => {
    const { buyer, body } = await readBuyer(c)
    const offer = findDirectOffer(readText(body.businessType), readText(body.targetId), findAccount(buyer.id))
    const { productId, productType, businessType, targetId } = offer
    if (body.productId !== productId) throw new Refusal('Apple 商品与内容不匹配')
    if (offer.rules?.required && body.acknowledgedRuleRevision !== offer.rules.revision)
      throw new Refusal('请先阅读并确认当前圈规')
    const draft = body.subjectId ? undefined : body.reportDraft
    await offer.checkSubject?.({ buyerId: buyer.id, targetId, subjectId: readText(body.subjectId), draft })
    const reused = intents.records.find(
      (one) =>
        one.intentId === body.reuseIntentId &&
        one.ownerUserId === buyer.id &&
        one.status === 'CREATED' &&
        isFor(one, body),
    )
    // A draft becomes a record of its own, which the report is then about.
    const subjectId = readText(body.subjectId) || (draft ? crypto.randomUUID() : undefined)
    const intentId = reused?.intentId ?? crypto.randomUUID()
    if (!reused)
      intents.records.push({ intentId, ownerUserId: buyer.id, offer, subjectId, draft, status: 'CREATED' })
    return c.json(
      success({
        intentId,
        productId,
        businessType,
        targetId,
        ownerUserId: buyer.id,
        appAccountToken: buyer.id,
        mappingRevision,
        productType,
        expiresAt: new Date(Date.now() + 15 * 60_000).toISOString(),
      }),
    )
  })

  routes.post(`/apple-iap/direct${place}/verify`, async (c) => {
    const { buyer, body } = await readBuyer(c)
    const intent = findIntent(buyer, body.intentId)
    deliver(intent, readText(body.transactionId), buyer)
    return c.json(success(describeDelivery(intent, buyer)))
  })

  routes.post(`/apple-iap/direct${place}/restore-history`, async (c) => {
    const { buyer, body } = await readBuyer(c)
    const ids = idsOf(buyer)
    const { ledgerScope } = body
    const items = intents.records
      .filter((one) => ids.includes(one.ownerUserId) && isFor(one, body))
      .filter((one) => !one.ledgerScope || one.ledgerScope === ledgerScope)
      .map(({ intentId, ownerUserId, offer, subjectId, status, transactionId, ledgerScope: known }) => ({
        intentId,
        ownerUserId,
        productId: offer.productId,
        mappingRevision,
        businessType: offer.businessType,
        targetId: offer.targetId,
        subjectId,
        ledgerScope,
        productType: offer.productType,
        environment: known ? environmentOf(known) : null,
        status,
        transactionId,
      }))
    return c.json(success({ accountReference: buyer.id, ledgerScope, items }))
  })

  routes.post(`/apple-iap/direct${place}/restore`, async (c) => {
    const { buyer, body } = await readBuyer(c)
    const transactionId = readText(body.transactionId)
    const mine = intents.records.filter((one) => idsOf(buyer).includes(one.ownerUserId) && isFor(one, body))
    // One that was paid but never verified takes the newest reservation of that buyer.
    const intent =
      mine.find((one) => one.transactionId === transactionId) ??
      mine.findLast(
        (one) =>
          one.status === 'CREATED' && one.ownerUserId.toLowerCase() === findCharge(transactionId)?.owner,
      )
    if (!intent) throw new Refusal('未找到可恢复的购买', 404, 404)
    deliver(intent, transactionId, buyer)
    if (intent.status !== 'FULFILLED') throw new Refusal('原购买已退款或撤销')
    return c.json(success(describeDelivery(intent, buyer)))
  })
}

const describeStatus = (intent: Intent, buyer: Buyer) =>
  intent.status === 'FULFILLED'
    ? { status: intent.status, ...describeDelivery(intent, buyer) }
    : { status: intent.status }

routes.get('/apple-iap/direct/status', async (c) => {
  const { buyer } = await readBuyer(c)
  return c.json(success(describeStatus(findIntent(buyer, c.req.query('intentId')), buyer)))
})

routes.post('/apple-iap/direct/guest/status', async (c) => {
  const { buyer, body } = await readBuyer(c)
  return c.json(success(describeStatus(findIntent(buyer, body.intentId), buyer)))
})
