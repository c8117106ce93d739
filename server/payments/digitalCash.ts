import { currentUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { Hono } from 'hono'

/** In yuan; 0 or undefined for what is not sold. */
type FindPrice = (targetId: string) => number | undefined

const prices = new Map<string, FindPrice>()

/** For a kind of order whose page asks for its cash price before it orders. */
export function addCashPrice(orderType: string, findPrice: FindPrice): void {
  prices.set(orderType, findPrice)
}

export const routes = new Hono()

routes.get('/shop/digital-cash/catalog', (c) => {
  currentUser(c) // refuses a stale token: the app renews it here, as the order that follows is never sent twice
  const { businessType = '', targetId = '' } = c.req.query()
  const priceRmb = prices.get(businessType)?.(targetId)
  const tier = {
    businessType,
    targetId,
    orderType: businessType,
    priceRmb,
    revision: `${targetId}@${priceRmb}`,
  }
  return c.json(success({ configured: Boolean(priceRmb), items: priceRmb ? [tier] : [] }))
})
