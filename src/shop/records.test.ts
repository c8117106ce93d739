import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toCreatedOrder, toOrderPayState, toOrderSummary } from '@/orders/serverOrder'
import { toCartLines, toCheckoutQuote, toProductLine } from './checkout/checkout'
import { listUsableCoupons, toClaimableCoupon, toCoupon, toCouponTerms } from './coupons/coupons'
import { summarizeReviews, toProduct, toProductCard } from './products/products'
import { splitCountdown, toFlashSaleBoard } from './promotions/flashSales'
import { toGroupBuySuccess, toMyGroupBuy, toOpenGroups } from './promotions/groupBuys'

const now = new Date(2025, 2, 7, 9, 5)
beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())
const inMinutes = (minutes: number) => new Date(now.getTime() + minutes * 60_000).toISOString()

test('a product names its choices', () => {
  const skus = [
    { id: 'a', specs: { 颜色: '红' } },
    { specs: { 颜色: '绿' } },
    { id: 'b', specs: { 颜色: '蓝', 尺寸: 'L', 香型: '' }, price: '12.5', stock: 3 },
    { id: 'c', specs: ['红'], skuCode: 'X1' },
    { id: 'd', specs: { 颜色: null } },
  ]
  const { specs } = toProduct({ skus })
  expect(specs[0].name).toBe('颜色/尺寸')
  expect(specs[0].options.map(({ label }) => label)).toEqual(['红', '蓝 L', 'X1', '规格4'])
  expect(toProduct({ skus: [{ specs: { 颜色: '绿' } }] }).specs).toEqual([])
})

test.each([
  [{ price: 99, effectivePrice: 88 }, 88, 88],
  [{ price: '99', originalPrice: 120 }, 99, 120],
  [{ price: 'free', originalPrice: null }, 0, 0],
])('%j costs %d, once %d', (raw, price, originalPrice) => {
  expect(toProduct(raw)).toMatchObject({ price, originalPrice })
})

test('pictures are addresses again, and cards say who sells', () => {
  const images = ['https:&#x2F;&#x2F;a.cn/1.jpg?a=1&amp;b=2']
  expect(toProduct({ images, cover: 'x' }).images).toEqual(['https://a.cn/1.jpg?a=1&b=2'])
  expect(toProductCard({ cover: 'x', isSelected: true, hasPromotion: true })).toMatchObject({
    cover: 'x',
    reason: '平台严选',
    tag: '促销',
  })
  const stats = { count: 10, average: 4.56, distribution: { 5: 6, 4: 2 } }
  expect(summarizeReviews({ stats })).toEqual({ total: 10, rating: 4.56, goodRatePercent: 80 })
  expect(summarizeReviews({}).goodRatePercent).toBe(0)
})

test.each([
  [{ type: 'DISCOUNT', value: 0.85 }, 'percent', 85],
  [{ type: 'discount', value: 85 }, 'percent', 85],
  [{ type: 'AMOUNT', faceValue: '20' }, 'amount', 20],
  [{ discountRate: 0.9 }, 'amount', 0.9],
])('a coupon %j is worth %s %d', (template, type, value) => {
  expect(toCouponTerms(template)).toMatchObject({ type, value })
})

test.each([
  [{ used: true }, 'used'],
  [{ status: 'EXPIRED', used: true }, 'expired'],
  [{ coupon: { validEnd: inMinutes(-1) } }, 'expired'],
  [{ coupon: { status: 'ENDED', validEnd: inMinutes(9) } }, 'expired'],
  [{ template: { status: 'active', expireAt: inMinutes(9) } }, 'unused'],
])('a coupon %j is %s', (raw, status) => {
  expect(toCoupon(raw).status).toBe(status)
})

test('the checkout offers what takes something off this total', () => {
  const templates = [
    { type: 'DISCOUNT', discountRate: 0.9, minAmount: 199 },
    { type: 'DISCOUNT', value: 80 },
    { type: 'DISCOUNT' },
    { discountAmount: 15, validEnd: inMinutes(1) },
    { value: 20, minAmount: 200 },
    { value: 20, validEnd: inMinutes(-1) },
    { value: 20, scope: 'COURSE' },
  ]
  const coupons = templates.map((coupon, id) => ({ id, coupon }))
  expect(listUsableCoupons(coupons, 199).map(({ value }) => value)).toEqual([19.9, 39.8, 0, 15])
  expect(listUsableCoupons([{ id: 1, used: true, coupon: {} }], 199)).toEqual([])
  expect(toClaimableCoupon({ id: 7, totalCount: 9, usedCount: 12 }, [{ couponId: 7 }])).toMatchObject({
    claimed: 1,
    remaining: 0,
    scope: ['全场通用'],
  })
})

const order = { id: 'o1', status: 'PENDING', amount: '12.50' }
test.each([
  [{ ...order, amount: ' ' }],
  [{ ...order, amount: -1 }],
  [{ ...order, amount: null }],
  [{ ...order, status: '' }],
  [{ ...order, id: undefined }],
  [null],
])('an order that answers %j is looked for, not ordered again', (answer) => {
  expect(() => toCreatedOrder(answer)).toThrow('订单结果待确认，请到我的订单核对')
})

test('an order says how it stands', () => {
  expect(toCreatedOrder({ ...order, amount: '0', reused: 'true' })).toMatchObject({
    amount: 0,
    reused: false,
  })
  expect(toOrderPayState({})).toMatchObject({ status: 'UNKNOWN', paid: false })
  expect(toOrderPayState({ status: 'paid' }).paid).toBe(false)
  const summary = toOrderSummary({ status: 'paid', payMethod: 'huifu', paidAt: now.toISOString() }, 'o1')
  expect(summary).toMatchObject({
    orderId: 'o1',
    paid: true,
    payMethod: '汇付支付',
    paidAt: '2025/3/7 09:05',
    itemCount: 1,
  })
  const quote = { goodsAmount: 1, shippingFee: '12.50', couponDiscount: 0, selfDiscount: 0, payableAmount: 1 }
  expect(toCheckoutQuote(quote).shippingFee).toBe(12.5)
  expect(() => toCheckoutQuote({ ...quote, shippingFee: '' })).toThrow('价格与运费核算结果无效')
})

test('only what is still there as it was chosen can be ordered', () => {
  const product = { id: 'p', title: '墨', price: 9, skus: [{ id: 's', price: 8, specs: { 重量: '一两' } }] }
  const order = (query: object) => () => toProductLine(product, { productId: 'p', ...query })
  expect(order({ skuId: 's', quantity: Number.NaN })()).toMatchObject({
    price: 8,
    quantity: 1,
    skuName: '一两',
  })
  expect(order({})).toThrow('请选择商品规格后再结算')
  expect(order({ skuId: 'x' })).toThrow('所选规格已失效')
  expect(order({ productId: 'q' })).toThrow('商品信息已变化')
  expect(() => toCartLines([], ['7'])).toThrow('购物车商品或规格已变化')
})

test('countdowns run from when a group was opened', () => {
  const groupBuy = { expireMinutes: 60 }
  expect(toMyGroupBuy({ groupBuy, startedAt: inMinutes(-50) }).endOffsetMs).toBe(600_000)
  expect(toMyGroupBuy({ groupBuy }).endOffsetMs).toBe(3_600_000)
  const members = [{ nickname: '甲' }, { nickname: '乙', isLeader: true, joinedAt: inMinutes(-70) }]
  expect(toOpenGroups({ ...groupBuy, groups: [{ members }] })).toMatchObject([
    { owner: { name: '乙' }, members: [{ name: '甲' }], currentMembers: 2, endOffsetMs: 0 },
  ])
  expect(toGroupBuySuccess({ product: { price: 9, originalPrice: 9 } }).savedAmount).toBeNull()

  const items = [{ flashPrice: 9.9, product: { title: '墨' } }]
  expect(toFlashSaleBoard({ startTime: now.toISOString(), endTime: inMinutes(2), items })).toMatchObject({
    timeSlots: [{ id: '9', label: '09:00', time: '09:00:00' }],
    notices: ['「墨」秒杀价 ¥9.9，限时抢购'],
    endOffsetMs: 120_000,
  })
  expect([3_725_000, 59_999, 90 * 3_600_000, 0].map((ms) => Object.values(splitCountdown(ms)))).toEqual([
    ['01', '02', '05', false],
    ['00', '00', '59', false],
    ['90', '00', '00', false],
    ['00', '00', '00', true],
  ])
})
