import { Refusal } from '@server/base/answers'
import { needRequestId, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import type { Shop } from '@server/business/merchant/office/shops'
import { listShopProducts } from '@server/business/merchant/products/shopProducts'
import { type CatalogueProduct, type CatalogueSku, nameSku } from '@server/catalogue/products'
import { orders } from '@server/orders/orders'
import { findStock } from '@server/orders/stock'
import {
  defaultThreshold,
  isSameLine,
  type StockItem,
  type StockLine,
  stockRowKey,
} from '@/business/merchant/inventory/stock'

/** By the key of a stock row. */
export const thresholds = keep(
  () =>
    new Map([
      ['5001:5001-3', 10],
      ['5003:PRODUCT', 3],
      ['5004:5004-3', 20],
      ['5002:5002-1', 40],
    ]),
)

function describeRow(product: CatalogueProduct, sku?: CatalogueSku): StockItem {
  const line = { productId: product.id, skuId: sku?.id }
  const countHeld = (status: string) =>
    orders.records
      .filter(
        (order) =>
          order.status === status &&
          order.type === 'PRODUCT' &&
          isSameLine({ productId: order.targetId, skuId: order.skuId }, line),
      )
      .reduce((sum, { quantity }) => sum + quantity, 0)
  const [unpaid, unshipped] = [countHeld('PENDING'), countHeld('PAID')]
  const { stock } = sku ?? product
  const threshold = thresholds.records.get(stockRowKey(line))
  return {
    ...line,
    title: product.title,
    skuLabel: sku ? nameSku(sku) : '',
    image: sku?.image ?? product.cover,
    stock,
    availableStock: stock,
    physicalOnHandStock: stock + unpaid + unshipped,
    unpaidReservedUnitCount: unpaid,
    unshippedUnitCount: unshipped,
    threshold,
    lowStock: stock <= (threshold ?? defaultThreshold),
  }
}

/** What runs out comes first. */
export const listStockRows = (shop: Shop): StockItem[] =>
  listShopProducts(shop.id)
    .flatMap((product) =>
      product.skus.length ? product.skus.map((sku) => describeRow(product, sku)) : describeRow(product),
    )
    .sort(
      (one, other) =>
        Number(other.lowStock) - Number(one.lowStock) || (one.lowStock ? one.stock - other.stock : 0),
    )

export function needStockRow(shop: Shop, { productId, skuId }: Record<string, unknown>): StockItem {
  const row = listStockRows(shop).find((one) =>
    isSameLine(one, { productId: readText(productId), skuId: readText(skuId) }),
  )
  if (!row) throw new Refusal('商品或规格不存在', 404, 404)
  return row
}

export function nameGoods({ productId, skuId = '' }: StockLine) {
  const { product, sku } = findStock(productId, skuId)
  return { title: product?.title ?? '', skuLabel: sku ? nameSku(sku) : '' }
}

const doneRequests = keep(() => new Set<string>())

/** What was refused may be sent again under its id. */
export function bookOnce(shop: Shop, body: Record<string, unknown>, book: () => void): void {
  const key = `${shop.id}:${needRequestId(body)}`
  if (doneRequests.records.has(key)) return
  book()
  doneRequests.records.add(key)
}
