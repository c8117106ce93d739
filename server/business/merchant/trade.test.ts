import { merchantId, newcomerId, readerId, teaMasterId } from '@server/base/accounts'
import { finishTask, tasks } from '@server/base/later'
import { sumLedger } from '@server/base/ledger'
import { listNotifications } from '@server/base/notify'
import { afterSales } from '@server/orders/afterSales/afterSales'
import { findOwnOrder, markPaid, refundOrder } from '@server/orders/orders'
import { sendParcel } from '@server/orders/parcels'
import { findStock } from '@server/orders/stock'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'
import { roundPrice } from '@/core/format'
import { shops } from './office/shops'
import { findPastSale } from './orders/pastTrade'

const office = (call: string, body?: object, userId = merchantId) =>
  callAs(userId, call.replace(' /', ' /merchant-backend/'), body)
const read = async (what: string) => (await office(`GET /${what}`)).data
const waybill = { company: '中通快递', trackingNo: '7896421035' }
const letTheMinutePass = () => [...tasks.records.values()].forEach((task) => void finishTask(task))

afterEach(() => void vi.useRealTimers())

/** Two pens for ¥172. */
async function buyPens(terms = {}) {
  const body = { targetId: '5002', skuId: '5002-1', addressId: '601', amount: 2, ...terms }
  const order = findOwnOrder(readerId, (await callAs(readerId, 'POST /shop/orders', body)).data.id)
  markPaid(order, 'WECHAT', order.id)
  return order
}

async function ask(orderId: string, type: string): Promise<string> {
  return (await callAs(readerId, `POST /shop/orders/${orderId}/after-sale`, { type, reason: '笔锋分叉' }))
    .data.id
}

test('a shop is read and changed by its owner and its staff alone', async () => {
  const { id } = await buyPens()
  const calls: [string, object?][] = [
    [`GET /orders/${id}`],
    [`GET /orders/${id}/shipment`],
    [`PUT /orders/${id}/ship`, waybill],
    [`PUT /orders/${id}/shipment`, waybill],
    ['PUT /after-sales/SH80250004/process', { action: 'approve' }],
    [
      'POST /after-sales/SH80250002/return-inspection',
      { requestId: 'return-1-abc', accepted: true, remark: '合格' },
    ],
    ['POST /reviews/1501/reply', { reply: '谢谢' }],
    [`GET /customers/${readerId}`],
  ]
  const codesFor = async (userId: string) => {
    const answers = await Promise.all(calls.map(([call, body]) => office(call, body, userId)))
    return [...new Set(answers.map(({ code }) => code))]
  }
  expect([await codesFor(newcomerId), await codesFor(teaMasterId)]).toEqual([[403], [404]])
  shops.records[0].staff.push({ userId: newcomerId, createdAt: '' })
  expect(await codesFor(newcomerId)).toEqual([200])
  expect(JSON.stringify([await read(`orders/${id}`), await read('customers')])).not.toMatch(
    /13800000001|听雨楼/,
  )
})

test('once its back office is opened, nobody ships or answers in the place of a shop', async () => {
  const [asked, paid] = [await buyPens(), await buyPens()]
  const saleId = await ask(asked.id, 'refund_only')
  await read('dashboard')
  letTheMinutePass()
  expect(afterSales.records.find(({ id }) => id === saleId)?.status).toBe('PENDING')
  expect(sendParcel(paid, Date.now() + 3_600_000).status).toBe('PAID')
})

test.each([
  [{ amount: 1 }, { goodsAmount: 86, shippingFee: 8, discount: 0, payAmount: 94 }],
  [{ couponId: '802' }, { goodsAmount: 172, shippingFee: 0, discount: 5, payAmount: 167 }],
])('pens bought with %o are told apart from postage and discount', async (terms, sums) => {
  expect(await read(`orders/${(await buyPens(terms)).id}`)).toMatchObject(sums)
})

test("each sale pays the fee of its goods' category, and still does when that changes", async () => {
  const [before, pen] = [await read('revenue'), await read('products/5002')]
  const recategorize = (categoryId: string) =>
    office('PUT /products/5002', { ...pen, categoryId, multiSku: true })
  for (const categoryId of ['guji', 'shufa']) {
    await recategorize(categoryId)
    await buyPens()
  }
  await recategorize('mingli')
  const fees = 172 * 0.03 + 172 * 0.08
  expect((await read('revenue')).platformShare).toBeCloseTo(before.platformShare + fees)
})

test('a buyer hears once of a parcel, and once of its corrected waybill', async () => {
  const { id } = await buyPens()
  const send = (step: string, trackingNo: string) =>
    office(`PUT /orders/${id}/${step}`, { ...waybill, trackingNo })
  for (const number of ['SF00000001', 'SF 0000 0001']) await send('ship', number)
  for (const _ of [1, 2]) await send('shipment', 'SF00000002')
  const news = listNotifications(readerId).filter(({ targetId }) => targetId === id)
  expect(news.map(({ title }) => title)).toEqual(['运单号已更正', '商品已发货'])
})

test('a batch answers for each order, and may be sent again', async () => {
  const [good, mistyped, refunded, held, mixedUp] = await Promise.all([1, 2, 3, 4, 5].map(buyPens))
  refundOrder(refunded)
  await ask(held.id, 'refund_only')
  const items = [
    { orderId: findPastSale('gift').orderId, trackingNo: 'SF00000001' },
    { orderId: good.id },
    { orderId: mistyped.id, trackingNo: '12 34' },
    { orderId: refunded.id },
    { orderId: held.id },
    { orderId: mixedUp.id, trackingNo: 'SF00000001' },
  ].map((item) => ({ ...waybill, ...item }))
  const { data } = await office('POST /orders/batch-ship', { items })
  expect(data.items.map(({ message }: { message?: string }) => message)).toEqual([
    undefined,
    undefined,
    '运单号应为 6 至 32 位字母或数字',
    '订单当前状态不可发货',
    '退款申请处理中',
    '该运单号已用于其他买家的订单',
  ])
  expect((await office('POST /orders/batch-ship', { items })).data).toEqual({
    ...data,
    successCount: 2,
    failedCount: 4,
  })
})

test('an inspection is booked once for its key, and never turned round; stock, revenue and the refund add up', async () => {
  const stock = () => findStock('5002', '5002-1').sku!.stock
  const [stockBefore, revenueBefore] = [stock(), await read('revenue')]
  const { id: orderId } = await buyPens()
  expect((await read('revenue')).merchantShare).toBeCloseTo(revenueBefore.merchantShare + 163.4)
  await office(`PUT /orders/${orderId}/ship`, waybill)
  const id = await ask(orderId, 'refund_with_return')
  await office(`PUT /after-sales/${id}/process`, { action: 'approve', remark: '黄山市屯溪老街 126 号' })
  expect([stock(), sumLedger(readerId, 'yuan', 'order_refund')]).toEqual([stockBefore - 2, 0])

  const inspect = async (accepted: boolean) =>
    (
      await office(`POST /after-sales/${id}/return-inspection`, {
        requestId: 'return-1-abc',
        accepted,
        remark: '看过了',
      })
    ).code
  expect([await inspect(true), await inspect(true), await inspect(false)]).toEqual([200, 200, 400])
  expect([stock(), sumLedger(readerId, 'yuan', 'order_refund'), await read('revenue')]).toEqual([
    stockBefore,
    172,
    revenueBefore,
  ])
})

test('a refund that is approved twice is paid and put back on the shelf once', async () => {
  const stock = () => findStock('5002', '5002-1').sku!.stock
  const stockBefore = stock()
  const id = await ask((await buyPens()).id, 'refund_only')
  const approve = async () => (await office(`PUT /after-sales/${id}/process`, { action: 'approve' })).code
  expect([await approve(), await approve()]).toEqual([200, 400])
  expect([stock(), sumLedger(readerId, 'yuan', 'order_refund')]).toEqual([stockBefore, 172])
})

test('an approved exchange waits for the shop to complete it', async () => {
  const process = async (action: string) =>
    (await office('PUT /after-sales/SH80250004/process', { action })).code
  expect([await process('complete'), await process('approve')]).toEqual([400, 200])
  letTheMinutePass()
  expect([await process('complete'), await process('complete')]).toEqual([200, 400])
})

test('a shop reads of an exchange where it is picked up, but not at which door', async () => {
  const reason = '换货方式：换同款；取件地址：林砚 13800000001 浙江省杭州市西湖区文三路 90 号；补充：笔锋分叉'
  const { id: orderId } = await buyPens()
  await office(`PUT /orders/${orderId}/ship`, waybill)
  await callAs(readerId, `POST /shop/orders/${orderId}/after-sale`, { type: 'exchange', reason })
  const [sale] = await read('after-sales')
  expect(sale.reason).toBe(
    '换货方式：换同款；取件地址：林** 138****0001 浙江省杭州市西湖区文三路****；补充：笔锋分叉',
  )
})

test('a bill never changes: a refund is taken off the period in which it is paid', async () => {
  const wait = (days: number) => vi.setSystemTime(Date.now() + days * 86_400_000)
  const order = await buyPens()
  await office(`PUT /orders/${order.id}/ship`, waybill)
  await callAs(readerId, `POST /shop/orders/${order.id}/confirm`)
  wait(40)
  const bills = await read('settlements')
  const { settledAmount, pendingSettlement } = await read('revenue')
  refundOrder(order)
  wait(40)
  expect(await read('settlements')).toEqual([
    expect.objectContaining({
      orderCount: 0,
      totalRevenue: -172,
      commission: -8.6,
      settlementAmount: -163.4,
    }),
    ...bills,
  ])
  expect(await read('revenue')).toMatchObject({
    settledAmount: roundPrice(settledAmount - 163.4),
    pendingSettlement,
  })
})

test("the workbench counts Beijing's days, as the lists do that it opens", async () => {
  await read('dashboard') // the first orders are of today
  const year = new Date().getFullYear() + 2
  for (const time of ['15:59', '16:00']) {
    vi.setSystemTime(`${year}-03-06T${time}:00Z`)
    await buyPens()
  }
  const { items } = (await callAs(merchantId, 'GET /merchant/my/metrics?days=2')).data
  expect(items).toEqual(['06', '07'].map((day) => ({ date: `${year}-03-${day}`, ordersCount: 1 })))
  expect(await read('dashboard')).toMatchObject({ todayOrders: 1, todaySales: 172 })
  const midnight = (day: string) => encodeURIComponent(`${year}-03-${day}T00:00:00+08:00`)
  expect(await read(`orders?startDate=${midnight('06')}&endDate=${midnight('07')}`)).toMatchObject([
    { createdAt: `${year}-03-06T23:59:00+08:00` },
  ])
})
