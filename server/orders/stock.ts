import { products } from '@server/catalogue/products'

export function findStock(productId: string, skuId: string) {
  const product = products.records.find(({ id }) => id === productId)
  return { product, sku: product?.skus.find(({ id }) => id === skuId) }
}

/** Below 0 when goods leave the shelf. Never refuses: a refund must go through also when the shop no longer has them. */
export function changeStock(productId: string, skuId: string, change: number): void {
  const { product, sku } = findStock(productId, skuId)
  if (!product) return
  product.stock += change
  product.salesCount -= change
  if (sku) sku.stock += change
}
