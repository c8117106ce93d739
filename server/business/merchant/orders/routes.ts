import { Refusal, success } from '@server/base/answers'
import { toBeijingTime } from '@server/base/beijingTime'
import { notify, sowNews } from '@server/base/notify'
import { readBody, readText, readWords } from '@server/base/readBody'
import { answerPage } from '@server/business/merchant/office/answerPage'
import { noteAudit } from '@server/business/merchant/office/audit'
import { needShop, type Seat } from '@server/business/merchant/office/shops'
import type { Order } from '@server/orders/order'
import { findShopOf, onOrderPaid, orders } from '@server/orders/orders'
import { correctParcel, followParcel, isSentBy, shipOrder } from '@server/orders/parcels'
import { Hono } from 'hono'
import { formatBill } from '@/core/format'
import { describeShopOrder, listShopOrders } from './shopOrders'

/** Another shop's order is as unknown as none. */
function needOrder({ shop }: Seat, id: string): Order {
  const order = listShopOrders(shop.id).find((one) => one.id === id)
  if (!order) throw new Refusal('订单不存在', 404, 404)
  return order
}

/** One parcel may hold several orders, but only of one buyer. */
function readParcel(order: Order, sent: Record<string, unknown>) {
  const company = readWords(sent.company, '快递公司', 50)
  const logisticsNo = readText(sent.trackingNo).replace(/\s/g, '') // labels print it in groups
  if (!/^[a-z\d-]{6,32}$/i.test(logisticsNo)) throw new Refusal('运单号应为 6 至 32 位字母或数字')
  if (
    orders.records.some(
      ({ userId, parcel }) => userId !== order.userId && parcel?.logisticsNo === logisticsNo,
    )
  )
    throw new Refusal('该运单号已用于其他买家的订单')
  return { company, logisticsNo }
}

function ship(seat: Seat, orderId: string, sent: Record<string, unknown>): void {
  const order = needOrder(seat, orderId)
  const parcel = readParcel(order, sent)
  if (isSentBy(order, parcel)) return
  shipOrder(order, parcel)
  noteAudit(seat, '订单发货', `${order.title} · ${parcel.logisticsNo}`)
}

const toNews = ({ id, title, quantity, payAmount }: Order) => ({
  id: `order-${id}`,
  type: 'PURCHASE' as const,
  title: '收到一笔新订单',
  content: `「${title}」× ${quantity}，实付 ${formatBill(payAmount)}`,
  targetType: 'SHOP_ORDER',
  targetId: id,
})

onOrderPaid((order) => {
  const shopId = findShopOf(order)
  if (shopId) notify(shopId, toNews(order))
})

sowNews(() =>
  orders.records.flatMap((order) => {
    const userId = order.status === 'PAID' && findShopOf(order)
    return userId ? { ...toNews(order), userId, createdAt: order.paidAt ?? order.createdAt } : []
  }),
)

export const routes = new Hono()

routes.get('/merchant-backend/orders', (c) => {
  const { status, customerId, startDate, endDate } = c.req.query()
  const [from, until] = [startDate ? Date.parse(startDate) : 0, endDate ? Date.parse(endDate) : Infinity]
  const all = listShopOrders(needShop(c).shop.id)
  if (Number.isNaN(from + until)) throw new Refusal('日期格式不正确')
  const found = all
    .filter((order) => (!status || order.status === status) && (!customerId || order.userId === customerId))
    .filter(({ createdAt }) => Date.parse(createdAt) >= from && Date.parse(createdAt) < until)
  return answerPage(c, found, describeShopOrder)
})

routes.get('/merchant-backend/orders/:id', (c) =>
  c.json(success(describeShopOrder(needOrder(needShop(c), c.req.param('id'))))),
)

routes.put('/merchant-backend/orders/:id/ship', async (c) => {
  ship(needShop(c), c.req.param('id'), await readBody(c))
  return c.json(success())
})

routes.post('/merchant-backend/orders/batch-ship', async (c) => {
  const seat = needShop(c)
  const { items: sent } = await readBody(c)
  if (!Array.isArray(sent) || !sent.length || sent.length > 50) throw new Refusal('每批可发 1 至 50 笔订单')
  const items = sent.map(Object).map((item) => {
    const orderId = readText(item.orderId)
    try {
      ship(seat, orderId, item)
      return { orderId, success: true }
    } catch (error) {
      if (!(error instanceof Refusal)) throw error
      return { orderId, success: false, message: error.message }
    }
  })
  const successCount = items.filter((item) => item.success).length
  return c.json(success({ items, successCount, failedCount: items.length - successCount }))
})

routes.get('/merchant-backend/orders/:id/shipment', (c) => {
  const order = needOrder(needShop(c), c.req.param('id'))
  const { parcel } = order
  const tracks = parcel
    ? followParcel(order).map((step) => ({ ...step, time: toBeijingTime(step.time) }))
    : []
  const logistics = parcel ? { company: parcel.company, trackingNo: parcel.logisticsNo } : null
  return c.json(success({ logistics, track: { state: tracks[0]?.state, tracks } }))
})

routes.put('/merchant-backend/orders/:id/shipment', async (c) => {
  const seat = needShop(c)
  const order = needOrder(seat, c.req.param('id'))
  const parcel = readParcel(order, await readBody(c))
  if (!isSentBy(order, parcel)) {
    correctParcel(order, parcel)
    noteAudit(seat, '修改运单', `${order.title} · ${parcel.logisticsNo}`)
  }
  return c.json(success())
})
