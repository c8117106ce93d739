import { type Amount, toAmount } from '@/core/format'
import { nameSeller } from '@/orders/order'
import type { RawProduct } from '@/shop/products/products'
import { formatSpecText } from '@/shop/values'

export interface RawCartLine {
  id?: string
  productId?: string
  skuId?: string | null
  product?: RawProduct | null
  sku?: { specs?: unknown } | null
  unitPrice?: Amount
  originalPrice?: Amount
  quantity?: number
  stock?: number
  isValid?: boolean
  invalidReason?: string
}

export interface CartItem {
  id: string
  productId: string
  productName: string
  productCover: string
  shopName: string
  skuId?: string
  skuName: string
  price: number
  originalPrice: number
  quantity: number
  stock: number
  selected: boolean
  isValid: boolean
  invalidReason?: string
}

export const toCartItem = (raw: RawCartLine): CartItem => ({
  id: String(raw.id ?? ''),
  productId: raw.productId ?? '',
  productName: raw.product?.title || '商品已失效',
  productCover: raw.product?.image ?? '',
  shopName: nameSeller(raw.product?.merchant),
  ...(raw.skuId && { skuId: raw.skuId }),
  skuName: formatSpecText(raw.sku?.specs),
  price: toAmount(raw.unitPrice),
  originalPrice: toAmount(raw.originalPrice ?? raw.unitPrice),
  quantity: raw.quantity ?? 1,
  stock: raw.stock ?? 0,
  selected: raw.isValid === true,
  isValid: Boolean(raw.isValid),
  ...(raw.invalidReason && { invalidReason: raw.invalidReason }),
})

/** What the chosen lines cost, and what they would have cost. */
export function sumCart(lines: CartItem[]) {
  const chosen = lines.filter(({ selected, isValid }) => selected && isValid)
  const sum = (amountOf: (line: CartItem) => number) =>
    chosen.reduce((total, line) => total + amountOf(line) * line.quantity, 0)
  return {
    count: sum(() => 1),
    total: sum(({ price }) => price),
    saved: sum(({ price, originalPrice }) => Math.max(0, originalPrice - price)),
  }
}

/** Tells lines apart also when the server uses an id again for another choice. */
export const identifyLine = ({ id, productId, skuId = '' }: CartItem) =>
  JSON.stringify([id, productId, skuId])

/** The goods of each shop together, in the order in which the shops appear. */
export function groupByShop<Line extends { shopName: string }>(lines: Line[]): [shopName: string, Line[]][] {
  const shops = new Map<string, Line[]>()
  for (const line of lines) shops.set(line.shopName, [...(shops.get(line.shopName) ?? []), line])
  return [...shops]
}
