import { type Account, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { keep } from '@server/base/records'
import type { CatalogueProduct } from '@server/catalogue/products'
import { takeFromCart } from '@server/shop/cart'
import { priceCoupon, returnCoupon, spendCoupon } from '@server/shop/coupons'
import { changeStock, chooseProduct } from '@server/shop/products'
import { type Context, Hono } from 'hono'
import type { CheckoutQuote } from '@/shop/checkout'
import { findAddress, type ShippingAddress } from './addresses'
import { findOrderKind } from './orderKinds'
import { addParcelRoutes, sendParcel } from './parcels'
import { seedOrders } from './pastOrders'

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
  status: 'PENDING' | 'PAID' | 'SHIPPED' | 'COMPLETED' | 'CANCELLED' | 'REFUNDED'
  payMethod?: string
  payTransactionId?: string
  /** Where it is sent; digital things have none. */
  shippingInfo?: ShippingAddress
  parcel?: { company: string; logisticsNo: string }
  /** Given back of what joining a circle cost. */
  circleRefundAmount?: number
  sourceContentType?: string
  sourceContentId?: string
  createdAt: string
  paidAt?: string
  shippedAt?: string
  completedAt?: string
  /** Made on the device; the same key never makes a second order. */
  clientRequestId?: string
}

export const orders = keep(seedOrders)

export const routes = new Hono()

const now = () => new Date().toISOString()

// ---------- Prices ----------

const freeShippingFrom = 99
const remoteProvinces = ['西藏', '新疆', '青海', '内蒙古']

/** What one line of goods costs. Orders and estimates both come from here, so they agree to the cent. */
function priceGoods(user: Account, body: Record<string, unknown>, quantity: number) {
  const [targetId, skuId, couponId] = [body.targetId, body.skuId, body.couponId].map(readText)
  const { product, sku, price, stock } = chooseProduct(targetId, skuId)
  if (stock < quantity) throw new Refusal('库存不足')
  const address = findAddress(user.id, readText(body.addressId))
  const cents = (yuan: number) => Math.round(yuan * 100)
  const goods = cents(price) * quantity
  const coupon = couponId ? cents(priceCoupon(user.id, couponId, 'PRODUCT', goods / 100)) : 0
  // A distributor who follows their own link gets their share at once.
  const self = readText(body.tempReferrerId) === user.id ? Math.round((goods - coupon) * 0.05) : 0
  const isRemote = remoteProvinces.some((name) => address.province.startsWith(name))
  const shipping = goods >= freeShippingFrom * 100 ? 0 : isRemote ? 1800 : 800
  const quote: CheckoutQuote = {
    goodsAmount: goods / 100,
    shippingFee: shipping / 100,
    couponDiscount: coupon / 100,
    selfDiscount: self / 100,
    payableAmount: (goods + shipping - coupon - self) / 100,
  }
  return { product, sku, address, couponId, quote }
}

const readQuantity = (value: unknown) => {
  const quantity = readWhole(value ?? 1, 1, 999)
  if (!quantity) throw new Refusal('购买数量不正确')
  return quantity
}

routes.post('/shop/orders/estimate', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  return c.json(success(priceGoods(user, body, readQuantity(body.quantity)).quote))
})

// ---------- Creating ----------

function orderGoods(user: Account, body: Record<string, unknown>): Order {
  const quantity = readQuantity(body.amount)
  const { product, sku, address, couponId, quote } = priceGoods(user, body, quantity)
  const skuId = sku?.id ?? ''
  const order = addOrder(user, {
    ...nameGoods(product),
    skuId,
    sku: sku && { skuName: Object.values(sku.specs).join(' ') },
    quantity,
    amount: quote.payableAmount,
    originalAmount: quote.goodsAmount + quote.shippingFee,
    shippingInfo: { ...address },
  })
  changeStock(product.id, skuId, -quantity)
  spendCoupon(couponId, order.id)
  takeFromCart(user.id, { productId: product.id, skuId, quantity })
  return order
}

/** What an order says of the goods in it, whatever becomes of them in the shop. */
export const nameGoods = ({ id, title, cover }: CatalogueProduct) => ({
  type: 'PRODUCT',
  targetId: id,
  title,
  cover,
  product: { id, title, cover },
})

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
  return order
}

/** A course, a membership, minutes …: an order that still waits for payment is used again. */
export function orderRight(user: Account, type: string, targetId: string, quantity = 1) {
  const { title, cover = '', price } = findOrderKind(type).describe(targetId, user)
  const waiting = orders.records.find(
    (order) =>
      order.userId === user.id &&
      order.status === 'PENDING' &&
      order.type === type &&
      order.targetId === targetId &&
      order.quantity === quantity,
  )
  if (waiting) return { ...waiting, reused: true }
  const amount = Math.round(price * 100 * quantity) / 100
  const order = addOrder(user, { type, targetId, title, cover, quantity, amount })
  if (!amount) markPaid(order, 'FREE', order.id)
  return { ...order, reused: false }
}

routes.post('/shop/orders', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const clientRequestId = readText(body.clientRequestId) || undefined
  const known = orders.records.find(
    (order) => clientRequestId && order.userId === user.id && order.clientRequestId === clientRequestId,
  )
  if (known) return c.json(success({ ...known, reused: true }))
  const type = readText(body.type).toUpperCase() || 'PRODUCT'
  if (type !== 'PRODUCT')
    return c.json(success(orderRight(user, type, readText(body.targetId), readQuantity(body.amount))))
  const order = Object.assign(orderGoods(user, body), {
    clientRequestId,
    sourceContentType: readText(body.sourceContentType) || undefined,
    sourceContentId: readText(body.sourceContentId) || undefined,
  })
  return c.json(success({ ...order, reused: false }))
})

routes.post('/courses/:id/purchase', (c) =>
  c.json(success(orderRight(needUser(c), 'COURSE', c.req.param('id')))),
)

routes.post('/circles/:id/join/prepare', (c) => {
  const { id, amount, reused } = orderRight(needUser(c), 'CIRCLE_JOIN', c.req.param('id'))
  return c.json(success({ orderId: id, priceYuan: amount, reused }))
})

// ---------- Reading and changing ----------

/** Hears from the payment channels; set by them, as they know the orders. */
export const channels = { ask: (_order: Order, _isUrgent: boolean): void => {} }

function readOrder(c: Context, isUrgent = false): Order {
  const user = needUser(c)
  const order = orders.records.find(({ id }) => id === c.req.param('id'))
  if (!order) throw new Refusal('订单不存在', 404, 404)
  if (order.userId !== user.id) throw new Refusal('只能查看自己的订单', 403, 403)
  channels.ask(order, isUrgent)
  return sendParcel(order)
}

function listOrders(c: Context): Order[] {
  const user = needUser(c)
  return orders.records.filter((order) => order.userId === user.id).map((order) => sendParcel(order))
}

routes.get('/shop/orders/my', (c) => {
  const { status, physicalOnly } = c.req.query()
  const mine = listOrders(c)
    .filter((order) => (!status || order.status === status) && (!physicalOnly || order.type === 'PRODUCT'))
    .reverse()
  const { items, total } = cutPage(c, mine)
  return c.json(success({ orders: items, total }))
})

routes.get('/shop/orders/:id', (c) => c.json(success(readOrder(c))))
routes.get('/shop/orders/:id/current', (c) => c.json(success(readOrder(c, true))))

addParcelRoutes(routes, readOrder, listOrders)

routes.put('/shop/orders/:id/cancel', (c) => {
  const order = readOrder(c, true)
  if (order.status !== 'PENDING') throw new Refusal('订单当前状态不可取消')
  order.status = 'CANCELLED'
  if (order.type === 'PRODUCT') changeStock(order.targetId, order.skuId, order.quantity)
  returnCoupon(order.id)
  return c.json(success(order))
})

routes.post('/shop/orders/:id/confirm', (c) => {
  const order = readOrder(c)
  if (order.status !== 'SHIPPED') throw new Refusal('订单尚未发货')
  Object.assign(order, { status: 'COMPLETED', completedAt: now() })
  return c.json(success(order))
})

for (const step of ['join', 'renew'])
  routes.post(`/circles/:circleId/${step}/confirm`, async (c) => {
    const user = needUser(c)
    const orderId = readText((await readBody(c)).orderId)
    const order = orders.records.find(({ id, userId }) => id === orderId && userId === user.id)
    if (order?.status !== 'PAID') throw new Refusal('订单尚未支付')
    return c.json(success({ joined: true }))
  })

/** Once, whatever the channels say again. */
export function markPaid(order: Order, payMethod: string, payTransactionId: string): void {
  if (order.status !== 'PENDING') return
  Object.assign(order, { status: 'PAID', payMethod, payTransactionId, paidAt: now() })
  if (order.type !== 'PRODUCT') findOrderKind(order.type).deliver(order)
}
