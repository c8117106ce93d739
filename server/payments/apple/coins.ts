import { Refusal, success } from '@server/base/answers'
import { readText } from '@server/base/readBody'
import { addCoins } from '@server/payments/coins'
import { Hono } from 'hono'
import { findCharge } from './appStore'
import { findLedgerAccount, openGuestSession, readBuyer } from './buyers'
import { coinOffers } from './products'
import { purchases } from './purchases'

export const routes = new Hono()

routes.get('/apple-iap/products', (c) => {
  const products = coinOffers.map(({ productId, amountCoin, popular }) => ({
    productId,
    amountCoin,
    popular,
  }))
  return c.json(success({ ready: true, products }))
})

/** Apple tells who has paid: a transaction is good for this buyer only. */
export function needCharge(transactionId: string, productId: string, buyerIds: string[]) {
  const charge = findCharge(transactionId)
  if (!charge || charge.productId !== productId) throw new Refusal('Apple 未确认该交易')
  if (!buyerIds.some((id) => id.toLowerCase() === charge.owner))
    throw new Refusal('该 Apple 交易不属于当前购买身份', 403, 403)
  const ledgerScope = charge.environment === 'Sandbox' ? ('SANDBOX' as const) : ('PRODUCTION' as const)
  return { ...charge, ledgerScope }
}

for (const place of ['', '/guest'])
  routes.post(`/apple-iap${place}/verify`, async (c) => {
    const { buyer, body } = await readBuyer(c)
    const [transactionId, productId] = [body.transactionId, body.productId].map(readText)
    const offer = coinOffers.find((one) => one.productId === productId)
    if (!offer) throw new Refusal('该商品不是国学币')
    const { environment, ledgerScope, paidAt } = needCharge(transactionId, productId, [buyer.id])
    const { amountCoin, price, title } = offer
    const isNew = addCoins(findLedgerAccount(buyer.id, ledgerScope).id, amountCoin, {
      scene: 'coin_recharge',
      description: 'Apple 充值',
      refId: transactionId,
    })
    if (isNew)
      purchases.records.push({
        kind: 'IAP',
        recordId: transactionId,
        userId: buyer.id,
        originUserId: buyer.id,
        ledgerScope,
        productLabel: title,
        backendOrderNo: `A${transactionId}`,
        cashAmount: price,
        currency: 'CNY',
        amountCoin,
        paymentStatus: 'APPLE_VERIFIED',
        deliveryStatus: 'COINS_GRANTED',
        refundStatus: 'NONE_RECORDED',
        paidAt,
        verifiedAt: new Date().toISOString(),
      })
    const session = buyer.guest && openGuestSession(buyer.guest, ledgerScope)
    return c.json(
      success({
        success: true,
        duplicate: !isNew,
        transactionId,
        productId,
        amountCoin,
        environment,
        ledgerScope,
        session,
      }),
    )
  })
