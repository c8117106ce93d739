import { toCents } from '@/core/format'
import { isRefusal } from '@/core/server/apiAnswer'
import type { CreatedOrder } from '@/orders/serverOrder'
import type { CheckoutLine, CheckoutQuery } from './checkout'
import { checkoutApi, type OrderInput } from './checkoutApi'
import { type CheckoutSelection, type ContentSource, releaseCheckoutKeys } from './checkoutKeys'

export const describeSelection = (
  lines: CheckoutLine[],
  addressId: string,
  couponId?: string,
): CheckoutSelection => ({
  addressId,
  couponId,
  items: lines.map(({ productId, skuId = null, quantity }) => [productId, skuId, quantity]),
})

/** One for each line. The coupon goes with the first, which names the others: its threshold counts for all of them. */
export function toOrderInputs(
  { addressId, couponId, items }: CheckoutSelection,
  keys: string[] = [],
): OrderInput[] {
  const lines = items.map(([targetId, skuId, quantity], index) => ({
    targetId,
    skuId: skuId ?? undefined,
    quantity,
    clientRequestId: keys[index],
  }))
  return lines.map((line, index) => ({
    ...line,
    addressId,
    ...(!index && couponId && { couponId, others: lines.slice(1) }),
  }))
}

/**
 * Orders line after line, each under its own key, and hands every order to `accept`, which may stop the rest. Called
 * again with the same keys, the server answers the orders that it has made already. So when it says no to the first
 * line, there is no order at all, and the keys are let go.
 */
export async function createOrders(
  selection: CheckoutSelection,
  keys: string[],
  accept: (order: CreatedOrder, index: number) => void,
  source?: ContentSource,
): Promise<CreatedOrder[]> {
  const orders: CreatedOrder[] = []
  try {
    for (const [index, input] of toOrderInputs(selection, keys).entries()) {
      const order = await checkoutApi.createOrder({ ...input, ...source })
      accept(order, index)
      orders.push(order)
    }
  } catch (error) {
    if (!orders.length && isRefusal(error)) releaseCheckoutKeys(keys)
    throw error
  }
  return orders
}

/** Nobody is taken to pay an amount that they have not seen. */
export function assertAgreed({ amount }: CreatedOrder, ...agreed: (number | undefined)[]): void {
  if (!agreed.some((one) => one !== undefined && toCents(one) === toCents(amount)))
    throw new Error('订单金额与确认报价不一致，请到我的订单核对')
}

/** What the checkout page was opened with, and what the person had chosen there before a reload. */
export function readCheckoutQuery(query: Partial<Record<string, string>>): {
  what: CheckoutQuery
  chosen: Partial<Pick<CheckoutSelection, 'addressId' | 'couponId'>>
  source?: ContentSource
} {
  const { productId, skuId, quantity, items = '', addressId, couponId } = query
  const { sourceContentType = '', sourceContentId = '' } = query
  const isKnown = ['LIVE', 'ARTICLE', 'VIDEO'].includes(sourceContentType) && sourceContentId
  const itemIds = items.split(',').filter(Boolean)
  return {
    what: productId ? { productId, skuId: skuId || undefined, quantity: Number(quantity) } : { itemIds },
    chosen: { addressId, couponId },
    source: isKnown ? { sourceContentType, sourceContentId } : undefined,
  }
}
