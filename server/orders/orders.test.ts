import { app } from '@server/app'
import { merchantId, readerId, startSession, stationMasterId } from '@server/base/accounts'
import { ledger } from '@server/base/ledger'
import { daysAgo } from '@server/base/records'
import { hasRight, rights } from '@server/base/rights'
import { courses } from '@server/courses/catalogue/courses'
import { getCoins } from '@server/payments/coins'
import { channelPayments, charge } from '@server/payments/payments'
import { flashSales } from '@server/shop/flashSales'
import { findProduct } from '@server/shop/products'
import { groupBuys, groups } from '@server/shop/promotions'
import { callAs } from '@server/testing/callAs'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { uploadAs } from '@server/testing/uploadAs'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'

type Body = Record<string, unknown>

let token: string
beforeEach(() => {
  token = startSession(readerId).accessToken
})

async function call(name: string, body?: Body): Promise<Body & { message?: string }> {
  const [method, address] = name.split(' ')
  const headers = { Authorization: `Bearer ${token}`, 'Content-Type': 'application/json' }
  const answer = await app.request(`/api/v1${address}`, {
    method,
    headers,
    body: body && JSON.stringify(body),
  })
  const { code, data, message } = await answer.json()
  return code === 200 ? data : { message }
}

async function answerAtCashier(answer: string): Promise<number> {
  const { ticket } = channelPayments.records.at(-1)!
  const body = new URLSearchParams({ answer })
  return (await app.request(`/api/v1/dev/cashier/${ticket}`, { method: 'POST', body })).status
}

const pen = { targetId: '5002', skuId: '5002-1', addressId: '601' }
const order = (more: Body = {}) => call('POST /shop/orders', { type: 'PRODUCT', ...pen, amount: 2, ...more })
const charges = () => ledger.records.filter(({ currency }) => currency === 'yuan').map(({ amount }) => amount)

test.each([
  ['plain', {}, 172],
  ['with a coupon', { couponId: '802' }, 167],
  ['at a tenth less', { couponId: '803', amount: 4, quantity: 4 }, 309.6],
  ['one pen, with postage', { amount: 1, quantity: 1 }, 94],
  ['by a reader who names themselves', { tempReferrerId: readerId }, 172],
])('an order costs what its estimate said: %s', async (_, more, price) => {
  const estimate = await call('POST /shop/orders/estimate', { ...pen, quantity: 2, ...more })
  expect(estimate.payableAmount).toBe(price)
  expect(await order(more)).toMatchObject({ amount: price, status: 'PENDING', reused: false })
})

test('the same key is the same order; stock, coupon and cart follow it, and come back when it is cancelled', async () => {
  const coupon = { couponId: '801', others: [{ ...pen, quantity: 1 }] }
  const stock = () => findProduct('5002')!.skus[0].stock
  const before = stock()
  const first = await order({ clientRequestId: 'k1', ...coupon })
  const again = await order({ clientRequestId: 'k1', ...coupon })
  expect([again.id, again.reused, stock()]).toEqual([first.id, true, before - 2])
  expect((await order({ ...coupon })).message).toBe('优惠券已使用或已失效')
  const cart = (await call('GET /shop/cart')).items as Body[]
  expect(cart.map(({ id }) => id)).not.toContain('902')

  await call(`PUT /shop/orders/${first.id}/cancel`)
  expect(stock()).toBe(before)
  expect(await order({ ...coupon })).toMatchObject({ status: 'PENDING' })
})

/** ¥20 off from ¥200 on: two pens are ¥172. */
test('a coupon counts on what is ordered with it, and only if that really is', async () => {
  const pay = async ({ id }: Body) => (await call(`POST /shop/orders/${id}/pay/native`)).message
  const other = { ...pen, quantity: 1, clientRequestId: 'second-line' }
  expect((await order({ couponId: '801' })).message).toContain('满 200 元可用')
  const first = await order({ couponId: '801', others: [other] })
  expect(await pay(first)).toContain('不足优惠券的门槛')
  const second = await order({ amount: 1, clientRequestId: 'second-line' })
  expect(await pay(first)).toBeUndefined()
  await call(`PUT /shop/orders/${second.id}/cancel`)
  expect(await pay(first)).toContain('不足优惠券的门槛')
})

test('who has a station saves on what they buy by their own link', async () => {
  const address = {
    name: '程守拙',
    phone: '13800000012',
    province: '浙江省',
    city: '杭州市',
    district: '西湖区',
    detail: '孤山路 1 号',
  }
  await callAs(stationMasterId, 'POST /shop/addresses', address)
  const estimate = { ...pen, addressId: undefined, quantity: 2, tempReferrerId: 'XILING' }
  const { data } = await callAs(stationMasterId, 'POST /shop/orders/estimate', estimate)
  expect(data.selfDiscount).toBe(8.6)
})

test('an unpaid order gives all back after half an hour, unless a payment has arrived unheard', async () => {
  const findState = async ({ id }: Body) => (await callAs(readerId, `GET /shop/orders/${id}`)).data.status
  const cup = () => flashSales.records[0].items[0].sold
  const before = [findProduct('5007')!.stock, cup()]
  const flash = await call('POST /shop/orders', { targetId: '5007', addressId: '601', couponId: '802' })
  const paid = await order()
  await call(`POST /shop/orders/${paid.id}/pay/native`)
  vi.setSystemTime(Date.now() + 29 * 60_000)
  onTestFinished(() => void vi.useRealTimers())
  charge(channelPayments.records.at(-1)!, Infinity)
  expect((await order({ couponId: '802' })).message).toContain('已使用')
  vi.setSystemTime(Date.now() + 60_000)
  token = startSession(readerId).accessToken
  expect(await findState(flash)).toBe('CANCELLED')
  expect(await findState(paid)).toBe('PAID')
  expect([findProduct('5007')!.stock, cup()]).toEqual(before)
  expect(await order({ couponId: '802' })).toMatchObject({ status: 'PENDING' })
})

test.each([
  ['pay', 'PAID'],
  ['late', 'PENDING'],
  ['silent', 'PENDING'],
])('%s: charged once, and known when the channel is asked', async (answer, heard) => {
  const { id } = await order()
  await call(`POST /shop/orders/${id}/pay/mini-program-link`)
  expect([await answerAtCashier(answer), await answerAtCashier(answer)]).toEqual([200, 400])
  expect((await call(`GET /shop/orders/${id}`)).status).toBe(heard)
  expect((await call(`GET /shop/orders/${id}/current`)).status).toBe('PAID')
  expect((await call(`PUT /shop/orders/${id}/cancel`)).message).toBe('订单当前状态不可取消')
  expect((await call('POST /huifu/pay', { orderId: id, payType: 'ALIPAY' })).message).toContain('不可支付')
  expect(charges()).toEqual([-172])
})

test('what is paid for is there, and cannot be bought twice', async () => {
  const course = await call('POST /courses/1001/purchase')
  expect((await call('POST /courses/1001/purchase')).id).toBe(course.id)
  await call('POST /huifu/pay', { orderId: course.id, payType: 'ALIPAY' })
  await answerAtCashier('pay')
  expect(hasRight(readerId, 'COURSE', '1001')).toBe(true)
  expect((await call('POST /courses/1001/purchase')).message).toContain('已购买')

  const minutes = await call('POST /shop/orders', { type: 'VOICE_MINUTES', targetId: '60', amount: 2 })
  await call(`POST /shop/orders/${minutes.id}/pay/mini-program-link`)
  await answerAtCashier('pay')
  expect(rights.records.at(-1)).toMatchObject({ kind: 'VOICE_MINUTES', quantity: 120 })

  const { orderNo } = await call('POST /shop/recharge/h5', { amountCoin: 300 })
  await answerAtCashier('pay')
  expect(await call(`GET /shop/recharge/${orderNo}/payment-status`)).toMatchObject({ status: 'PAID' })
  expect(getCoins(readerId)).toBe(420)
})

test('nobody sees, pays or changes what is not theirs', async () => {
  const { id } = await order()
  token = startSession(merchantId).accessToken
  for (const name of [
    `GET /shop/orders/${id}`,
    `PUT /shop/orders/${id}/cancel`,
    `POST /shop/orders/${id}/pay/native`,
  ])
    expect((await call(name)).message).toBe('只能查看自己的订单')
  expect((await call('PUT /shop/cart/901', { quantity: 1 })).message).toContain('已变化')
  expect((await order()).message).toBe('收货地址不存在')
})

test('a group buy counts whoever has paid, once, and gives the money back when it was not full in time', async () => {
  const { orderId } = await call('POST /marketing/group-buys/1301/join', { groupId: '1401' })
  const result = () => call('GET /marketing/group-buys/1301/my-result')
  expect((await result()).status).toBe('WAITING')
  await call(`POST /shop/orders/${orderId}/pay/mini-program-link`)
  await answerAtCashier('silent')
  expect((await call('POST /marketing/group-buys/1301/join')).message).toContain('限参与一次')
  expect(await result()).toMatchObject({ status: 'SUCCESS', currentMembers: 2 })

  groupBuys.records[0].minMembers = 3
  groups.records[0].members[0].joinedAt = daysAgo(2)
  expect((await result()).status).toBe('REFUNDED')
  expect(charges()).toEqual([-79, 79])
})

function passMinutes(minutes: number) {
  vi.setSystemTime(Date.now() + minutes * 60_000)
  onTestFinished(() => void vi.useRealTimers())
  token = startSession(readerId).accessToken
}

async function joinAndPay(groupId?: string, answer = 'pay') {
  const { orderId } = await call('POST /marketing/group-buys/1301/join', { groupId })
  await call(`POST /shop/orders/${orderId}/pay/mini-program-link`)
  await answerAtCashier(answer)
  return async () => (await call(`GET /shop/orders/${orderId}`)).status
}

test.each([
  ['pay', 'PAID'],
  ['silent', 'PENDING'],
])(
  '%s: a group that is not full sends nothing, and pays back though nobody looks at it',
  async (answer, heard) => {
    const { stock } = findProduct('5006')!
    const status = await joinAndPay(undefined, answer)
    passMinutes(2)
    expect(await status()).toBe(heard)
    passMinutes(1440)
    expect(await status()).toBe('REFUNDED')
    expect([charges(), findProduct('5006')!.stock]).toEqual([[-79, 79], stock])
  },
)

test('a full group stays full when its goods are sent and its time is over', async () => {
  const status = await joinAndPay('1401')
  for (const minutes of [2, 1440]) {
    passMinutes(minutes)
    expect(await status()).toBe('SHIPPED')
    expect((await call('GET /marketing/group-buys/1301/my-result')).status).toBe('SUCCESS')
  }
  expect(charges()).toEqual([-79])
})

test('joining again is the same order, and a group that has failed can be followed and begun anew', async () => {
  const open = () => call('POST /marketing/group-buys/1301/join')
  const listOwn = async () => Object.values(await call('GET /marketing/group-buys/my')) as Body[]
  const others = await listOwn()
  const { orderId } = await open()
  expect(await open()).toMatchObject({ orderId })
  expect(await listOwn()).toEqual(others)
  expect((await call('GET /marketing/group-buys/1301/detail')).groups).toHaveLength(1) // not before it is paid
  await call(`POST /shop/orders/${orderId}/pay/mini-program-link`)
  await answerAtCashier('pay')
  expect(await listOwn()).toMatchObject([{ groupBuyId: '1301', isLeader: true }, ...others])
  const refund = await call(`POST /shop/orders/${orderId}/after-sale`, {
    type: 'refund_only',
    reason: '不等了',
  })
  expect(refund.message).toContain('未成团将自动退款')

  passMinutes(1441)
  expect(await call(`GET /shop/after-sales?orderId=${orderId}`)).toMatchObject([
    { amount: 79, status: 'PROCESSING' },
  ])
  expect(await open()).toMatchObject({ orderId: expect.not.stringMatching(String(orderId)) })
  expect(charges()).toEqual([-79, 79])
})

test('who has not paid may change to another group, and only that one can be paid', async () => {
  const { stock } = findProduct('5006')!
  for (const groupId of [undefined, '1401']) {
    const { orderId } = await call('POST /marketing/group-buys/1301/join', { groupId })
    await call(`POST /shop/orders/${orderId}/pay/mini-program-link`)
  }
  expect([payWhatWaits(), findProduct('5006')!.stock]).toEqual([[-79], stock - 1])
  expect(await call('GET /marketing/group-buys/1301/my-result')).toMatchObject({ groupId: '1401' })
})

test('an unpaid seat in a group that others have filled ends with its time', async () => {
  const { orderId } = await call('POST /marketing/group-buys/1301/join', { groupId: '1401' })
  groups.records[0].members.push({ userId: merchantId, joinedAt: daysAgo(0) })
  passMinutes(1440)
  expect((await call(`GET /shop/orders/${orderId}`)).status).toBe('CANCELLED')
})

test('leaving a group unpaid leaves the stock as it was', async () => {
  const { stock } = findProduct('5006')!
  const { orderId } = await call('POST /marketing/group-buys/1301/join')
  await call(`PUT /shop/orders/${orderId}/cancel`)
  expect([findProduct('5006')!.stock, charges()]).toEqual([stock, []])
})

test.each([
  ['silent', 'PAID', 420, [-30]],
  ['refuse', 'FAILED', 100, []],
])('a recharge that WeChat answers with %s ends as %s', async (answer, status, coins, charged) => {
  const { orderNo } = await call('POST /shop/recharge/h5', { amountCoin: 300 })
  await answerAtCashier(answer)
  expect(await call(`GET /shop/recharge/${orderNo}/payment-status`)).toMatchObject({ status })
  expect([getCoins(readerId), payWhatWaits()]).toEqual([coins, charged])
})

test('coins arrive also when WeChat is silent and the buyer has closed the page', async () => {
  await call('POST /shop/recharge/h5', { amountCoin: 300 })
  await answerAtCashier('silent')
  passMinutes(11)
  await call('GET /coin/tiers')
  expect(getCoins(readerId)).toBe(420)
})

test('an unpaid order is never used again at another price, and cannot be paid beside the new one', async () => {
  const buy = async () => {
    const { id, amount } = await call('POST /courses/1001/purchase')
    await call('POST /huifu/pay', { orderId: id, payType: 'ALIPAY' })
    return amount
  }
  expect(await buy()).toBe(199)
  courses.records.find(({ id }) => id === '1001')!.price = 99
  expect([await buy(), payWhatWaits()]).toEqual([99, [-99]])
})

test('an order is reviewed once, and reviews with pictures can come first', async () => {
  const review = (images: string[] = []) =>
    call('POST /shop/products/5005/reviews', { rating: 5, content: '纸墨俱佳', images })
  const picture = await uploadAs(readerId, 'image/png')
  const elsewhere = picture.replace(new URL(picture).host, 'elsewhere.example')
  for (const address of ['javascript:alert(1)', 'https://elsewhere.example/a.png', elsewhere])
    expect((await review([picture, address])).message).toBe('评价图片有误，请重新上传')
  expect([await review(), await review()]).toEqual([null, { message: '该订单已评价' }])
  const { reviews } = await call('GET /shop/products/5005/reviews?sort=withImages')
  expect((reviews as { images: string[] }[]).map(({ images }) => images.length)).toEqual([1, 0])
})

test('a flash price holds while the sale runs and its pieces last', async () => {
  const price = async () => (await call('GET /shop/products/5007')).effectivePrice
  const buy = (amount: number) => order({ targetId: '5007', skuId: '', amount })
  expect([await price(), await buy(14)]).toEqual([99, { message: '秒杀仅剩 13 件' }])
  const last = await buy(13)
  expect([last.amount, await price()]).toEqual([13 * 99, 128])

  const regular = await buy(1)
  await call(`PUT /shop/orders/${regular.id}/cancel`)
  expect([regular.amount, await price()]).toEqual([128, 128])
  await call(`PUT /shop/orders/${last.id}/cancel`)
  expect(await price()).toBe(99)
  passMinutes(301)
  expect(await price()).toBe(128)
})

test('goods are sorted and narrowed by what they cost now', async () => {
  const list = async (query: string) => {
    const goods = Object.values(await call(`GET /shop/products?pageSize=50&${query}`)) as Body[]
    return goods.map(({ effectivePrice }) => Number(effectivePrice))
  }
  const cheapest = await list('sort=price_asc')
  expect(cheapest).toEqual(cheapest.toSorted((one, other) => one - other))
  expect(await list('sort=price_desc')).toEqual(cheapest.toReversed())
  const between = cheapest.filter((price) => price >= 39 && price <= 99)
  expect(await list('sort=price_asc&priceMin=39&priceMax=99')).toEqual(between)
})

test.each([
  [{ amount: 0 }, '购买数量不正确'],
  [{ amount: 999 }, '库存不足'],
  [{ skuId: '' }, '请选择商品规格'],
  [{ targetId: '1' }, '商品已下架'],
  [{ type: 'constructor' }, '该商品暂未开放购买'],
])('%j is refused', async (more, message) => {
  expect((await order(more)).message).toBe(message)
})
