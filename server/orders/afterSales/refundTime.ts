import type { Order } from '@server/orders/order'
import { findArrival } from '@server/orders/parcels'

const day = 86_400_000

/** Goods can be given back so long after they have arrived, anything else so long after it was paid for. */
const timeForGoods = 30 * day
const timeForRights = 7 * day

/** No refund can be asked for after this time. Goods that have not arrived have none yet. */
export function findRefundEnd(order: Order): number {
  if (order.type === 'PRODUCT') return findArrival(order) + timeForGoods
  return Date.parse(order.paidAt ?? '') + timeForRights
}
