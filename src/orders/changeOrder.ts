import type { Order } from './order'
import { orderApi } from './orderApi'

/** Asks the server, and resolves how the order stands afterwards, until it is read anew. */
export async function cancelOrder<T extends Order>(order: T): Promise<T> {
  await orderApi.cancel(order.id)
  return { ...order, status: 'cancelled', canCancel: false }
}

export async function confirmReceipt<T extends Order>(order: T): Promise<T> {
  await orderApi.confirm(order.id)
  return { ...order, status: 'completed', canConfirm: false, canReview: true }
}
