import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { grantRight } from '@server/base/rights'
import { inMonths } from '@server/orders/orderKinds'
import { Hono } from 'hono'
import type { CoinPurchaseOrder, CoinPurchaseQuote } from '@/payments/coinPurchase'
import { getCoins, spendCoins } from './coins'

type Offer = Pick<CoinPurchaseQuote, 'amountCoin' | 'entitlement'>

/** Undefined for what is not for sale. */
type FindOffer = (item: { resourceId: string; packKey: string }) => Offer | undefined

const coinKinds = new Map<string, FindOffer>()

/** An area that sells uses or minutes for coins says so; the buyer gets a right of this kind. */
export function addCoinKind(kind: string, findOffer: FindOffer): void {
  coinKinds.set(kind, findOffer)
}

type Kept = CoinPurchaseOrder & { requestId: string; userId: string }

export const digitalOrders = keep((): Kept[] => [])
/** Changes with the prices, so that nobody pays one that they have not seen. */
export const priceRevision = keep(() => ({ revision: 'r1' }))

export const routes = new Hono()

function findOffer(body: Record<string, unknown>): Offer {
  const [kind, resourceId, packKey] = [body.kind, body.resourceId, body.packKey].map(readText)
  const offer = coinKinds.get(kind)?.({ resourceId, packKey })
  if (!offer) throw new Refusal('币购对象无效')
  return offer
}

/** The end that the offer names, counted from now. */
function endOf({ months, days }: Offer['entitlement']): string | undefined {
  if (months) return inMonths(months)
  return days ? daysAgo(-days) : undefined
}

routes.post('/coin/digital/quote', async (c) => {
  const user = needUser(c)
  const quote: CoinPurchaseQuote = {
    ...findOffer(await readBody(c)),
    ...priceRevision.records,
    canPurchase: true,
    balance: getCoins(user.id),
  }
  return c.json(success(quote))
})

routes.post('/coin/digital/purchase', async (c) => {
  const { id: userId } = needUser(c)
  const body = await readBody(c)
  const requestId = readText(body.requestId)
  if (!requestId) throw new Refusal('缺少购买编号')
  const known = digitalOrders.records.find(
    (order) => order.requestId === requestId && order.userId === userId,
  )
  if (known) return c.json(success(known))

  const { amountCoin, entitlement } = findOffer(body)
  const refuse = (reason: string, requiredCoin?: number): Kept => ({
    requestId,
    userId,
    status: 'REJECTED_NOT_CHARGED',
    entitlement,
    requiredCoin,
    reason,
  })
  const missing = amountCoin - getCoins(userId)
  let order: Kept = { requestId, userId, status: 'COMPLETED', entitlement }
  if (body.expectedRevision !== priceRevision.records.revision) order = refuse('价格已更新，请核对后重新确认')
  else if (missing > 0) order = refuse('余额不足，未扣费', missing)
  else {
    const targetId = readText(body.resourceId)
    const quantity = entitlement.uses ?? (entitlement.seconds ?? 0) / 60
    const description = entitlement.uses ? `智能体提问 ${quantity} 次` : `语音时长 ${quantity} 分钟`
    const refId = `${userId}:${requestId}`
    spendCoins(userId, amountCoin, { scene: 'digital_purchase', description, refId })
    grantRight({ userId, kind: entitlement.kind, targetId, quantity, until: endOf(entitlement), refId })
  }
  digitalOrders.records.push(order)
  return c.json(success(order))
})

routes.get('/coin/digital/orders/:requestId', (c) => {
  const { id: userId } = needUser(c)
  const requestId = c.req.param('requestId')
  const order = digitalOrders.records.find((one) => one.requestId === requestId && one.userId === userId)
  // A request that never arrived has charged nothing, and never will: its number is used up.
  const answer: Kept = order ?? {
    requestId,
    userId,
    status: 'REJECTED_NOT_CHARGED',
    entitlement: { kind: 'BOT_COUNT' },
    reason: '原请求未提交，未扣费，请重新确认',
  }
  if (!order) digitalOrders.records.push(answer)
  return c.json(success(answer))
})

addPersonalData('orders', 'coinPurchases', { read: ownRecords(digitalOrders).read })
