import type { MerchantSku } from '@/business/merchant/products/product'
import { createProductSku, deleteProductSku } from '@/business/merchant/products/productApi'
import { readCount, readMoney } from '@/core/format'
import { findSku, type SkuRow } from './skuMatrix'

/**
 * Replaces the known SKUs by the rows. The server gives equal specs their old id, so that carts, orders and alert lines
 * keep their SKU. A failed delete stops nothing, or the product would be left without the SKUs deleted before it; it
 * fails the save only where no row has taken that SKU's place, since buyers can still choose it.
 */
export async function syncProductSkus(
  productId: string,
  known: MerchantSku[],
  rows: SkuRow[],
): Promise<void> {
  const undeleted: MerchantSku[] = []
  for (const sku of known) await deleteProductSku(sku.id).catch(() => undeleted.push(sku))
  for (const { combo, price, stock, image } of rows)
    await createProductSku(productId, {
      specs: combo,
      price: readMoney(price) ?? 0,
      stock: readCount(stock) ?? 0,
      image: image || undefined,
    })
  const leftOver = undeleted.find((sku) => !rows.some((row) => findSku([sku], row)))
  if (leftOver) throw new Error(`规格「${Object.values(leftOver.specs).join('·')}」未能删除，请再保存一次`)
}
