import { readerId } from '@server/base/accounts'
import { daysAgo, newestFirst } from '@server/base/records'
import { products } from '@server/catalogue/products'
import { shippingAddresses } from './addresses'
import type { Order } from './order'

export type PastOrder = Pick<Order, 'targetId' | 'status'> &
  Partial<Order> & { days: number; isKeptBack?: boolean }

/** What the reader has ordered, and how many days ago: an order for each state, then those with a story. */
const pastOrders: PastOrder[] = [
  { targetId: '5019', status: 'CANCELLED', days: 40 },
  { targetId: '5005', status: 'COMPLETED', days: 34 },
  {
    type: 'VOICE_MINUTES',
    targetId: '10',
    title: '语音时长 10 分钟',
    amount: 6,
    status: 'PAID',
    days: 31,
  },
  {
    type: 'CIRCLE_JOIN',
    targetId: '102',
    title: '加入圈子 · 奇门遁甲实战营',
    amount: 99,
    circleRefundAmount: 66,
    status: 'REFUNDED',
    days: 28,
  },
  { targetId: '5015', status: 'REFUNDED', days: 20 },
  { targetId: '5013', status: 'SHIPPED', days: 1.2 },
  { targetId: '5008', status: 'PENDING', days: 0.01 },
  { targetId: '5002', status: 'COMPLETED', days: 25.3 },
  { targetId: '5020', amount: 49.9, status: 'REFUNDED', days: 15, isKeptBack: true },
  { targetId: '5004', status: 'COMPLETED', days: 12.2 },
  { targetId: '5016', amount: 39, status: 'COMPLETED', days: 9.1 },
  { targetId: '5017', status: 'COMPLETED', days: 5.4 },
]

const idAt = (index: number) => `7c1d9e4${index.toString(16)}-3a52-4f18-b6c7-1e5a90d2f018`

/** Of the reader's order of this product. */
export const pastOrderId = (productId: string) =>
  idAt(pastOrders.findIndex(({ targetId }) => targetId === productId))

const parcelStates = ['SHIPPED', 'COMPLETED', 'REFUNDED']

export function makePastOrder({ days, isKeptBack, ...given }: PastOrder, index: number): Order {
  const product = products.records.find(({ id }) => id === given.targetId)
  const sku = product?.skus[0]
  const amount = given.amount ?? sku?.price ?? product?.price ?? 0
  const isPaid = given.status !== 'PENDING' && given.status !== 'CANCELLED'
  const isSent = product && !isKeptBack && parcelStates.includes(given.status)
  return {
    id: idAt(index),
    userId: readerId,
    type: 'PRODUCT',
    title: product?.title ?? '',
    cover: product?.cover ?? '',
    product: product && { id: product.id, title: product.title, cover: product.cover },
    skuId: sku?.id ?? '',
    sku: sku && { skuName: Object.values(sku.specs).join(' ') },
    quantity: 1,
    amount,
    payAmount: amount,
    originalAmount: amount,
    shippingInfo: product && { ...shippingAddresses.records[0] },
    createdAt: daysAgo(days),
    ...(isPaid && { payMethod: 'WECHAT', paidAt: daysAgo(days) }),
    ...(isSent && {
      shippedAt: daysAgo(days - 0.1),
      parcel: { company: '顺丰速运', logisticsNo: `SF14270088${index + 10}` },
    }),
    ...(given.status === 'COMPLETED' && { completedAt: daysAgo(days - 3) }),
    ...(given.status === 'REFUNDED' && { refundedAt: daysAgo(days - (isSent ? 4 : 1)) }),
    ...given,
  }
}

/** The oldest first. */
export const seedOrders = (): Order[] => pastOrders.map(makePastOrder).sort(newestFirst).reverse()
