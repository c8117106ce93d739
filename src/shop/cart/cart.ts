import { type Amount, toAmount } from '@/core/format'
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
