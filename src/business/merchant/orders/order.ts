import type { Standing } from '@/business/merchant/office/shop'
import { toAmount } from '@/core/format'

/** An order as its shop sees it: one product, and a receiver whom the server has masked. */
export interface MerchantOrder {
  id: string
  status: string
  /** Yuan, as are all sums here: what the buyer pays. */
  amount?: number
  payAmount?: number
  /** What that is made of, from a server that tells: the goods' price, with postage and without the discount. */
  goodsAmount?: number
  shippingFee?: number
  discount?: number
  /** One, unless the server says otherwise. */
  quantity?: number
  productImage?: string
  productTitle?: string
  skuName?: string
  buyerNickname?: string
  /** The `relayPhone` puts the shop through to the buyer, whose own number it does not learn. */
  shippingInfo?: Partial<
    Record<'name' | 'phone' | 'relayPhone' | 'province' | 'city' | 'district' | 'detail', string>
  >
  giftCardMeta?: { fromName?: string; blessing?: string; qrRef?: string }
  payMethod?: string
  createdAt: string
  paidAt?: string
  shippedAt?: string
}

/** The goods' price alone, which an older server does not tell apart. */
export const priceOfGoods = ({ goodsAmount, amount }: MerchantOrder): number =>
  toAmount(goodsAmount ?? amount)

/** A number with hidden digits reaches nobody. */
export const findBuyersPhone = ({ shippingInfo }: MerchantOrder): string | undefined =>
  [shippingInfo?.relayPhone, shippingInfo?.phone].find((phone) => phone && !phone.includes('*'))

export const shortenOrderId = (id: string, longest: number): string =>
  id.length > longest ? `${id.slice(0, 8)}…${id.slice(-4)}` : id

export const merchantOrderStatuses: Record<string, Standing> = {
  PENDING: { label: '待付款', tone: 'warning' },
  PAID: { label: '待发货', tone: 'warning' },
  SHIPPED: { label: '已发货', tone: 'info' },
  COMPLETED: { label: '已完成' },
  REFUNDED: { label: '已退款' },
  CANCELLED: { label: '已取消' },
}

/** Where an order is looked back on, a shipped one is "on its way". */
export const orderProgressLabels: Partial<Record<string, string>> = {
  ...Object.fromEntries(Object.entries(merchantOrderStatuses).map(([status, { label }]) => [status, label])),
  SHIPPED: '运输中',
}

export const orderStatusDescriptions: Partial<Record<string, string>> = {
  PENDING: '等待买家付款',
  PAID: '买家已付款，请在 48 小时内发货',
  SHIPPED: '商品已发出，等待买家确认收货',
  COMPLETED: '交易已完成',
  REFUNDED: '退款已完成，本订单交易已关闭',
  CANCELLED: '订单已取消',
}

export const merchantPayMethodLabels: Partial<Record<string, string>> = {
  WECHAT: '微信支付',
  ALIPAY: '支付宝',
  BALANCE: '余额支付',
  COIN: '虚拟币',
}
