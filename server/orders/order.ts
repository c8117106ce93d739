import type { ShippingAddress } from './addresses'

export interface Order {
  /** A UUID. */
  id: string
  userId: string
  type: string
  targetId: string
  /** The report that it is about. */
  subjectId?: string
  title: string
  cover: string
  product?: { id: string; title: string; cover: string }
  skuId: string
  sku?: { skuName: string }
  quantity: number
  /** Yuan: what it costs, and what it cost before anything was taken off. */
  amount: number
  payAmount: number
  originalAmount: number
  /** Of goods: their price alone, and the `clientRequestId` of the other orders of the same checkout. */
  goodsAmount?: number
  orderedWith?: string[]
  status: 'PENDING' | 'PAID' | 'SHIPPED' | 'COMPLETED' | 'CANCELLED' | 'REFUNDED'
  payMethod?: string
  payTransactionId?: string
  /** Where it is sent; digital things have none. */
  shippingInfo?: ShippingAddress
  parcel?: { company: string; logisticsNo: string }
  /** A card that the shop puts into the parcel. */
  giftCardMeta?: { fromName: string; blessing: string; qrRef: string }
  /** Given back of what joining a circle cost. */
  circleRefundAmount?: number
  /** The sale whose price it has. */
  flashSaleId?: string
  /** Whose link the buyer had followed. */
  referrerId?: string
  /** Yuan that were taken off because that link was the buyer's own. */
  selfDiscount?: number
  sourceContentType?: string
  sourceContentId?: string
  createdAt: string
  paidAt?: string
  shippedAt?: string
  completedAt?: string
  /** When the shop took the goods back. */
  returnedAt?: string
  refundedAt?: string
  /** Made on the device; the same key never makes a second order. */
  clientRequestId?: string
}
