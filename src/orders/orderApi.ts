import { path } from '@/core/server/path'
import { getJson, getRecord, postJson, putJson } from '@/core/server/requestClient'
import {
  fileAfterSale,
  readAfterSale,
  readAfterSales,
  readAfterSalesOf,
  withdrawAfterSale,
} from '@/orders/afterSales/afterSaleCalls'
import {
  normalizeDisputeListItem,
  toDisputeDetail,
  toDisputeOrder,
  writeDisputeReason,
} from '@/orders/afterSales/dispute'
import { isRefundOf, type RefundProgress, toRefundProgress } from '@/orders/afterSales/refundProgress'
import { invoiceApi } from '@/orders/invoices/invoiceApi'
import { followCarrier, type OrderLogistics, type TrackingAnswer, toLogistics } from './logistics'
import {
  normalizeOrder,
  normalizeOrderDetail,
  type Order,
  type OrderDetail,
  type OrderItem,
  type OrderState,
  serverStatusFromState,
} from './order'
import type { RawOrder } from './serverOrder'
import { type OrderPayState, type OrderSummary, toOrderPayState, toOrderSummary } from './serverOrder'

interface OrdersAnswer {
  orders?: RawOrder[]
  total?: number
}

/** How many orders wait for the person, or for what they have paid. */
export interface OrderStatusCounts {
  pending_pay: number
  pending_ship: number
  pending_receive: number
}

export interface ReviewSubmission {
  productId: string
  /** 1 to 5. */
  rating: number
  tags: string[]
  content: string
  images?: string[]
}

/** What is not sent cannot be waited for, although the server calls it paid. */
const isPhysicalOnly = (state: OrderState | '') => state === 'pending_ship' || state === 'pending_receive'

function fetchOrders(state: OrderState | '', page: number, pageSize: number): Promise<OrdersAnswer | null> {
  const status = serverStatusFromState[state]
  return getJson(
    path`/shop/orders/my?page=${page}&pageSize=${pageSize}` +
      (status ? `&status=${status}` : '') +
      (isPhysicalOnly(state) ? '&physicalOnly=true' : ''),
  )
}

const countOrders = (state: OrderState) =>
  fetchOrders(state, 1, 1).then(
    (answer) => answer?.total ?? 0,
    () => 0,
  )

/** The one read of an order. For its current state the server asks the payment channel first. */
export const readOrder = (orderId: string, current = false) =>
  getRecord<RawOrder>(path`/shop/orders/${orderId}` + (current ? '/current' : ''))

/** The order that was sent under this key, if it is among the person's newest hundred. */
export async function findOrderByKey(clientRequestId: string): Promise<RawOrder | undefined> {
  const answer = await fetchOrders('', 1, 100)
  return answer?.orders?.find((order) => clientRequestId && order.clientRequestId === clientRequestId)
}

export const orderApi = {
  ...invoiceApi,

  async list(
    state: OrderState | '' = '',
    page = 1,
    pageSize = 20,
  ): Promise<{ items: Order[]; total: number }> {
    const answer = await fetchOrders(state, page, pageSize)
    const items = (answer?.orders ?? []).map(normalizeOrder)
    return { items, total: answer?.total ?? items.length }
  },

  /** Never rejects: what cannot be counted counts as none. */
  async statusCounts(): Promise<OrderStatusCounts> {
    const states = ['pending_pay', 'pending_ship', 'pending_receive'] as const
    const [pending_pay, pending_ship, pending_receive] = await Promise.all(states.map(countOrders))
    return { pending_pay, pending_ship, pending_receive }
  },

  detail: async (orderId: string, current = false): Promise<OrderDetail> =>
    normalizeOrderDetail(await readOrder(orderId, current)),

  getOrderPayState: async (orderId: string, current = false): Promise<OrderPayState> =>
    toOrderPayState(await readOrder(orderId, current)),

  getOrderSummary: async (orderId: string): Promise<OrderSummary> =>
    toOrderSummary(await readOrder(orderId), orderId),

  async cancel(orderId: string): Promise<true> {
    await putJson(path`/shop/orders/${orderId}/cancel`, {})
    return true
  },

  /** Where the parcel is: as the carrier says, or else as the order remembers it. */
  async logistics(orderId: string): Promise<OrderLogistics> {
    const stored = toLogistics(orderId, Object(await getJson(path`/shop/orders/${orderId}/logistics`)))
    const { trackingNo, company } = stored
    if (!trackingNo) return stored
    const carrier = company ? path`&company=${company}` : ''
    const news = await getJson<TrackingAnswer>(path`/shop/logistics/track?no=${trackingNo}` + carrier).catch(
      () => null,
    )
    return followCarrier(stored, news)
  },

  reviewItems: async (orderId: string): Promise<OrderItem[]> => (await orderApi.detail(orderId)).products,

  /** One after the other; those before a failure stay. */
  async submitReview(reviews: ReviewSubmission[]): Promise<true> {
    for (const { productId, rating, tags, content, images } of reviews) {
      const chosen = tags.length ? `【${tags.join('·')}】` : ''
      const words = `${chosen}${content || '用户未填写文字评价'}`.slice(0, 500)
      const body = { rating, content: words, ...(images?.length && { images }) }
      if (productId) await postJson(path`/shop/products/${productId}/reviews`, body)
    }
    return true
  },

  async confirm(orderId: string): Promise<true> {
    await postJson(path`/shop/orders/${orderId}/confirm`, {})
    return true
  },

  /** Of the order's newest refund. */
  async refundProgress(orderId: string): Promise<RefundProgress> {
    const refund = orderId && (await readAfterSalesOf(orderId)).find((raw) => isRefundOf(orderId, raw))
    if (!refund) throw new Error('暂无该订单的退款记录')
    return toRefundProgress(refund)
  },

  async getDisputeOrder(orderId: string) {
    if (!orderId) throw new Error('缺少订单信息')
    return toDisputeOrder(await readOrder(orderId))
  },

  getDisputesPage: (page = 1) => readAfterSales(page, normalizeDisputeListItem),

  disputeDetail: async (id: string) => toDisputeDetail(await readAfterSale(id)),

  async submitDispute(
    orderId: string,
    type: string,
    description: string,
    expectation?: string,
    images?: string[],
  ): Promise<true> {
    await fileAfterSale(orderId, { type, reason: writeDisputeReason(type, description, expectation), images })
    return true
  },

  cancelDispute: withdrawAfterSale,
}
