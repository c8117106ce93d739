import type { Account } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { later } from '@server/base/later'
import { book } from '@server/base/ledger'
import { notify } from '@server/base/notify'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { findAnyProduct } from '@server/catalogue/products'
import { isPaidStatus } from '@/orders/serverOrder'
import type { Order } from './order'
import { findOrderKind } from './orderKinds'
import { seedOrders } from './pastOrders'

const seeds = [seedOrders]

export const orders = keep(() => seeds.flatMap((seed) => seed()))

/** What people have bought from an area before the server started. */
export function sowOrders(seed: () => Order[]): void {
  seeds.push(seed)
  orders.records.push(...seed().filter(({ id }) => !orders.records.some((known) => known.id === id)))
}

const now = () => new Date().toISOString()

type NewOrder = Pick<Order, 'type' | 'targetId' | 'title' | 'cover' | 'amount'> & Partial<Order>

export function addOrder(user: Account, given: NewOrder): Order {
  const order: Order = {
    skuId: '',
    quantity: 1,
    payAmount: given.amount,
    originalAmount: given.amount,
    ...given,
    id: crypto.randomUUID(),
    userId: user.id,
    status: 'PENDING',
    createdAt: now(),
  }
  orders.records.push(order)
  later(`关闭未付款的订单：${order.title}`, () => closeUnpaid(order), timeToPay)
  return order
}

/** What an unpaid order has set aside, others may have after that. */
const timeToPay = 30 * 60_000

/** The channels are asked first: a payment that has arrived unheard counts. */
function closeUnpaid(order: Order): void {
  if (order.status === 'PENDING') channels.ask(order)
  if (order.status !== 'PENDING') return
  cancelOrder(order)
  const { userId, title, id: targetId } = order
  notify(userId, {
    type: 'PURCHASE',
    title: '订单已自动取消',
    content: `「${title}」30 分钟内没有付款，已取消。还想要的话，可以重新下单。`,
    targetType: 'ORDER',
    targetId,
  })
}

/** A course, a membership, minutes …: an order that still waits for payment is used again, but never at another price. */
export function orderRight(
  user: Account,
  type: string,
  targetId: string,
  quantity = 1,
  origin: Pick<Order, 'referrerId' | 'clientRequestId'> = {},
) {
  const last = orders.records.findLast(
    (order) =>
      order.userId === user.id &&
      order.type === type &&
      order.targetId === targetId &&
      order.quantity === quantity,
  )
  if (last) channels.ask(last)
  const { title, cover = '', price } = findOrderKind(type).describe(targetId, user)
  const amount = Math.round(price * 100 * quantity) / 100
  if (last?.status === 'PENDING') {
    last.referrerId = origin.referrerId ?? last.referrerId
    if (last.amount === amount) return { ...last, reused: true }
    cancelOrder(last)
  }
  const order = addOrder(user, { ...origin, type, targetId, title, cover, quantity, amount })
  if (!amount) markPaid(order, 'FREE', order.id)
  return { ...order, reused: false }
}

/** Asks the payment channels for news; set by them, as they know the orders. */
export const channels = { ask: (_order: Order): void => {} }

/** In a hurry, the channels are asked instead of waited for. */
export function findOwnOrder(userId: string, id: string, isUrgent = false): Order {
  const order = orders.records.find((one) => one.id === id)
  if (!order) throw new Refusal('订单不存在', 404, 404)
  if (order.userId !== userId) throw new Refusal('只能查看自己的订单', 403, 403)
  if (isUrgent) channels.ask(order)
  return order
}

/** The account of the merchant who has sold it; null for the platform itself. */
export const findShopOf = ({ product }: Order): string | null =>
  findAnyProduct(product?.id)?.merchantId ?? null

const checks: ((order: Order) => void)[] = []

/** For whoever may refuse, by throwing, that an order is paid as it stands. */
export function beforePaying(check: (order: Order) => void): void {
  checks.push(check)
}

export function assertPayable(order: Order): void {
  if (order.status !== 'PENDING') throw new Refusal('订单当前状态不可支付')
  for (const check of checks) check(order)
}

const paidListeners: ((order: Order) => void)[] = []

/** Tells of every order that is paid: for whoever has a share in it. */
export function onOrderPaid(listener: (order: Order) => void): void {
  paidListeners.push(listener)
}

/** Once, whatever the channels say again. */
export function markPaid(order: Order, payMethod: string, payTransactionId: string): void {
  if (order.status !== 'PENDING') return
  Object.assign(order, { status: 'PAID', payMethod, payTransactionId, paidAt: now() })
  if (order.type !== 'PRODUCT') findOrderKind(order.type).deliver(order)
  for (const listener of paidListeners) listener(order)
}

const undoers: ((order: Order) => void)[] = []

/** Tells of an order that is cancelled or refunded: for whoever has set aside, or given, something for it. */
export function onOrderUndone(undo: (order: Order) => void): void {
  undoers.push(undo)
}

export function cancelOrder(order: Order): void {
  order.status = 'CANCELLED'
  for (const undo of undoers) undo(order)
}

/** Gives the money back, once: all of it, or the share that leaving a circle has left. */
export function refundOrder(order: Order): void {
  if (!isPaidStatus(order.status)) return
  Object.assign(order, { status: 'REFUNDED', refundedAt: now() })
  const { userId, payAmount, circleRefundAmount: amount = payAmount, title: description, id: refId } = order
  book({ userId, currency: 'yuan', amount, scene: 'order_refund', description, refId })
  for (const undo of undoers) undo(order)
}

addPersonalData('orders', 'orders', { read: ownRecords(orders).read })
