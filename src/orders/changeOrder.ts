import type { Order } from './order'
import { orderApi } from './orderApi'

/**
 * Asks the server, and resolves how the order stands afterwards, until it is read anew. What the order says counts, not
 * how the call has ended: only its answer may have been lost, or another phone was first.
 */
async function change<T extends Order>(
  order: T,
  send: (orderId: string) => Promise<true>,
  changes: Partial<Order>,
): Promise<T> {
  await send(order.id).catch(async (error) => {
    const { status } = await orderApi.detail(order.id).catch(() => order)
    if (status !== changes.status) throw error
  })
  return { ...order, ...changes }
}

export const cancelOrder = <T extends Order>(order: T) =>
  change(order, orderApi.cancel, { status: 'cancelled', canCancel: false })

export const confirmReceipt = <T extends Order>(order: T) =>
  change(order, orderApi.confirm, { status: 'completed', canConfirm: false, canReview: true })
