import { daysAgo, keep } from '@server/base/records'
import { type CatalogueProduct, findAnyProduct, listRetiredSkus } from '@server/catalogue/products'

export interface Cause {
  /** Such as SALE_OUT or PURCHASE_IN. */
  type: string
  reason?: string
  /** Of the buyer's order that it belongs to. */
  orderId?: string
}

export interface Movement extends Cause {
  id: string
  productId: string
  /** Empty for a product without SKUs. */
  skuId: string
  quantity: number
  /** What could be sold. Goods leave that figure when they are ordered, not when they are sent. */
  beforeStock: number
  afterStock: number
  createdAt: string
}

/** The one ledger of all stock, the oldest first. */
export const movements = keep((): Movement[] => [])

/** Also finds what is no longer sold. */
export function findStock(productId: string, skuId: string) {
  const product = findAnyProduct(productId)
  return {
    product,
    sku: [...(product?.skus ?? []), ...listRetiredSkus(productId)].find(({ id }) => id === skuId),
  }
}

/** The one way in which stock changes. */
export function moveStock(product: CatalogueProduct, skuId: string, quantity: number, cause: Cause): void {
  const { sku } = findStock(product.id, skuId)
  // Goods from before their product had SKUs belong to none of them.
  if (!quantity || (!sku && (skuId || product.skus.length))) return
  const beforeStock = (sku ?? product).stock
  if (sku) sku.stock += quantity
  if (!sku || product.skus.includes(sku)) product.stock += quantity
  const figures = { quantity, beforeStock, afterStock: beforeStock + quantity }
  movements.records.push({
    ...cause,
    ...figures,
    id: crypto.randomUUID(),
    productId: product.id,
    skuId,
    createdAt: daysAgo(0),
  })
}

/** A sale, below 0, or its undoing. Never refuses: a refund must go through also when the shop no longer has the goods. */
export function changeStock(productId: string, skuId: string, change: number, cause: Cause): void {
  const product = findAnyProduct(productId)
  if (!product) return
  product.salesCount -= change
  moveStock(product, skuId, change, cause)
}
