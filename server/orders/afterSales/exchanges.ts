import { Refusal } from '@server/base/answers'
import { nameSku } from '@server/catalogue/products'
import type { Order } from '@server/orders/order'
import { changeStock, findStock } from '@server/orders/stock'

/** Takes the new goods off the shelf, and answers their SKU: the one that the reason names, or the same again. */
export function setAsideReplacement({ targetId, skuId, quantity }: Order, reason: string): string {
  const { product, sku: bought } = findStock(targetId, skuId)
  const sku = product?.skus.find((one) => reason.includes(`换其他规格（${nameSku(one)}）`)) ?? bought
  if (product && (sku ?? product).stock < quantity) throw new Refusal('该规格库存不足，请改选或申请退货退款')
  changeStock(targetId, sku?.id ?? '', -quantity, { type: 'SALE_OUT', reason: '换货预留' })
  return sku?.id ?? ''
}

/** What the buyer does not keep goes back on the shelf, and the order names what they have now. */
export function endExchange(order: Order, replacementSkuId: string, isDone: boolean): void {
  const cause = isDone
    ? { type: 'REFUND_RETURN', reason: '换货退回' }
    : { type: 'ORDER_CANCEL_RETURN', reason: '换货未成' }
  changeStock(order.targetId, isDone ? order.skuId : replacementSkuId, order.quantity, cause)
  const { sku } = findStock(order.targetId, replacementSkuId)
  if (isDone && sku) Object.assign(order, { skuId: sku.id, sku: { skuName: nameSku(sku) } })
}
