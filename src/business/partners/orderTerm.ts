import { isRefusal } from '@/core/server/apiAnswer'
import { orderApi } from '@/orders/orderApi'
import type { CreatedOrder } from '@/orders/serverOrder'
import { readStorage, writeStorage } from '@/platform/storage'
import { checkoutApi } from '@/shop/checkout/checkoutApi'

type TermKind = 'STATION_MASTER' | 'OPERATOR'
interface TermOrder {
  id?: string
  /** The end of the term before it. */
  after?: string
  isNoticed?: boolean
}
const keyOf = (type: TermKind) => `draft:term-order:${type}`

/**
 * Orders a station's or an operator's next term, the one after `expireAt` as the page shows it. Resolves nothing when
 * that term is paid for already, late or in another tab: a new order would then buy one more.
 */
export async function orderTerm(
  type: TermKind,
  targetId: string,
  expireAt = '',
): Promise<CreatedOrder | undefined> {
  const last = readStorage<TermOrder>(keyOf(type), {})
  if (last.id && last.after === expireAt) {
    const state = await orderApi.getOrderPayState(last.id, true).catch((error) => {
      if (!isRefusal(error)) throw error
    })
    if (state?.paid) return undefined
  }
  const order = await checkoutApi.createOrder({ type, targetId, quantity: 1 })
  writeStorage(keyOf(type), { id: order.id, after: expireAt } satisfies TermOrder)
  return order
}

/**
 * What has become of the last order, told once and only when its term has come: people pay late, or in another app that
 * has closed this one.
 */
export function noticeTerm(type: TermKind, expireAt = ''): '开通' | '续费' | undefined {
  const last = readStorage<TermOrder>(keyOf(type), {})
  if (!last.id || last.isNoticed || last.after === expireAt) return undefined
  writeStorage(keyOf(type), { ...last, isNoticed: true } satisfies TermOrder)
  return last.after ? '续费' : '开通'
}
