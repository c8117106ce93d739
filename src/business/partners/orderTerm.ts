import { isRefusal } from '@/core/server/apiAnswer'
import { orderApi } from '@/orders/orderApi'
import type { CreatedOrder } from '@/orders/serverOrder'
import { readStorage, writeStorage } from '@/platform/storage'
import { checkoutApi } from '@/shop/checkout/checkoutApi'

/**
 * Orders a station's or an operator's next term, the one after `expireAt` as the page shows it. Resolves nothing when
 * that term is paid for already, late or in another tab: a new order would then buy one more.
 */
export async function orderTerm(
  type: 'STATION_MASTER' | 'OPERATOR',
  targetId: string,
  expireAt = '',
): Promise<CreatedOrder | undefined> {
  const key = `draft:term-order:${type}`
  const last = readStorage<{ id?: string; after?: string }>(key, {})
  if (last.id && last.after === expireAt) {
    const state = await orderApi.getOrderPayState(last.id, true).catch((error) => {
      if (!isRefusal(error)) throw error
    })
    if (state?.paid) return undefined
  }
  const order = await checkoutApi.createOrder({ type, targetId, quantity: 1 })
  writeStorage(key, { id: order.id, after: expireAt })
  return order
}
