import { type Amount, readMoney, toAmount, toCents } from '@/core/format'
import type { Address } from '@/orders/addresses/address'
import { nameSeller } from '@/orders/order'
import { type PayMethodOption, wechatPay } from '@/payments/payMethods'
import type { CartItem } from '@/shop/cart/cart'
import type { CheckoutCoupon } from '@/shop/coupons/coupons'
import { currentPrice, type RawProduct } from '@/shop/products/products'
import { decodeMediaUrl, formatSpecText } from '@/shop/values'

/** What is to be ordered: one product bought at once, or lines of the cart. */
export interface CheckoutQuery {
  productId?: string
  skuId?: string
  quantity?: number
  itemIds?: string[]
}

export interface CheckoutLine {
  id: string
  productId: string
  skuId?: string
  productName: string
  productCover: string
  shopName: string
  skuName: string
  price: number
  originalPrice: number
  quantity: number
}

export interface CheckoutData {
  items: CheckoutLine[]
  addresses: Address[]
  coupons: CheckoutCoupon[]
  payMethods: PayMethodOption[]
  invoiceOptions: readonly { value: string; label: string; desc: string }[]
}

/** What the server makes a line cost, in yuan. */
export interface CheckoutQuote {
  goodsAmount: number
  shippingFee: number
  couponDiscount: number
  /** For a distributor who buys for themselves. */
  selfDiscount: number
  payableAmount: number
}

/** Before the phone's own rules are applied. */
export const checkoutPayMethods = [wechatPay]

export const checkoutInvoiceOptions = [
  { value: 'none', label: '不开发票', desc: '无需发票' },
  { value: 'personal', label: '个人发票', desc: '电子发票，购买后发送至邮箱' },
  { value: 'company', label: '企业发票', desc: '需要填写企业税号' },
] as const

/** Throws when the product has changed so that it cannot be ordered as it was chosen. */
export function toProductLine(product: RawProduct, { productId = '', skuId, quantity }: CheckoutQuery) {
  if (!product?.id || String(product.id) !== productId) throw new Error('商品信息已变化，请返回商品页重试')
  const skus = (product.skus ?? []).filter(({ id }) => id)
  const sku = skuId ? skus.find(({ id }) => String(id) === skuId) : undefined
  if (skuId && !sku) throw new Error('所选规格已失效，请返回商品页重新选择')
  if (!skuId && skus.length) throw new Error('请选择商品规格后再结算')
  const price = sku ? toAmount(sku.price) : currentPrice(product)
  const line: CheckoutLine = {
    id: skuId ?? productId,
    productId,
    ...(skuId && { skuId }),
    productName: product.title || '商品',
    productCover: decodeMediaUrl(product.images?.[0]),
    shopName: nameSeller(product.merchant),
    skuName: formatSpecText(sku?.specs),
    price,
    originalPrice: toAmount(product.originalPrice ?? product.price) || price,
    quantity: toQuantity(quantity),
  }
  return line
}

/** At least 1. */
export const toQuantity = (quantity: Amount) => Math.max(1, toAmount(quantity))

/** In the order of the cart. Throws when one of them is no longer there to be bought. */
export function toCartLines(cart: CartItem[], itemIds: string[]): CheckoutLine[] {
  const asked = new Set(itemIds)
  const lines = cart.filter(({ id, isValid }) => isValid && asked.has(id))
  if (lines.length !== asked.size || new Set(lines.map(({ id }) => id)).size !== lines.length)
    throw new Error('购物车商品或规格已变化，请返回重新选择')
  return lines.map(({ selected, isValid, invalidReason, stock, ...line }) => line)
}

const quoteFields = ['goodsAmount', 'shippingFee', 'couponDiscount', 'selfDiscount', 'payableAmount'] as const

export function toCheckoutQuote(answer: unknown): CheckoutQuote {
  const amounts = quoteFields.map((field) => [field, readMoney(Object(answer)[field])])
  if (amounts.some(([, amount]) => amount === undefined))
    throw new Error('价格与运费核算结果无效，请重新核对')
  return Object.fromEntries(amounts)
}

/** Of all lines together. */
export const sumQuotes = (quotes: CheckoutQuote[]): CheckoutQuote =>
  Object.fromEntries(
    quoteFields.map((field) => [
      field,
      quotes.reduce((cents, quote) => cents + toCents(quote[field]), 0) / 100,
    ]),
  ) as unknown as CheckoutQuote

export const sumLines = (lines: CheckoutLine[]) =>
  lines.reduce((cents, { price, quantity }) => cents + toCents(price * quantity), 0) / 100
