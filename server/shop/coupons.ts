import { needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { sumEntries } from '@server/base/ledger'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { type CatalogueProduct, products } from '@server/catalogue/products'
import { beforePaying, orders } from '@server/orders/orders'
import { Hono } from 'hono'
import { isPaidStatus } from '@/orders/serverOrder'
import { type ApplicableItem, type CouponTemplate, discountOf } from '@/shop/coupons/coupons'

type Template = CouponTemplate & { id: string; totalCount: number; usedCount: number; perUserLimit: number }

interface UserCoupon {
  id: string
  userId: string
  couponId: string
  used: boolean
  usedAt: string | null
  /** The order that it was used for. */
  orderId?: string
}

const inDays = (days: number) => daysAgo(-days)

export const couponTemplates = keep((): Template[] => [
  {
    id: '701',
    name: '冬至文房券',
    type: 'AMOUNT',
    value: 20,
    minAmount: 200,
    scope: 'PRODUCT',
    validEnd: inDays(20),
    status: 'ACTIVE',
    totalCount: 2000,
    usedCount: 1286,
    perUserLimit: 1,
  },
  {
    id: '702',
    name: '新人入门券',
    type: 'AMOUNT',
    value: 5,
    minAmount: 0,
    scope: 'PRODUCT',
    validEnd: inDays(30),
    status: 'ACTIVE',
    totalCount: -1,
    usedCount: 8021,
    perUserLimit: 1,
  },
  {
    id: '703',
    name: '古籍九折券',
    type: 'DISCOUNT',
    value: 0.9,
    minAmount: 300,
    scope: 'PRODUCT',
    validEnd: inDays(12),
    status: 'ACTIVE',
    totalCount: 500,
    usedCount: 132,
    perUserLimit: 1,
  },
  {
    id: '704',
    name: '听讲立减券',
    type: 'AMOUNT',
    value: 30,
    minAmount: 150,
    scope: 'COURSE',
    validEnd: inDays(45),
    status: 'ACTIVE',
    totalCount: 800,
    usedCount: 96,
    perUserLimit: 1,
  },
  {
    id: '705',
    name: '重阳茶事券',
    type: 'AMOUNT',
    value: 15,
    minAmount: 100,
    scope: 'PRODUCT',
    validEnd: daysAgo(40),
    status: 'ENDED',
    totalCount: 300,
    usedCount: 300,
    perUserLimit: 1,
  },
  {
    id: '706',
    name: '岁末书香券',
    type: 'AMOUNT',
    value: 8.8,
    minAmount: 88,
    scope: 'PRODUCT',
    validEnd: inDays(15),
    status: 'ACTIVE',
    totalCount: 600,
    usedCount: 418,
    perUserLimit: 1,
  },
])

const held = (id: string, couponId: string, usedDaysAgo?: number): UserCoupon => ({
  id,
  userId: readerId,
  couponId,
  used: usedDaysAgo !== undefined,
  usedAt: usedDaysAgo === undefined ? null : daysAgo(usedDaysAgo),
})

export const userCoupons = keep(() => [
  held('801', '701'),
  held('802', '702'),
  held('803', '703'),
  held('804', '705'),
  held('805', '702', 60),
])

export const routes = new Hono()

const findTemplate = (id: string): Template => {
  const template = couponTemplates.records.find((one) => one.id === id)
  if (!template) throw new Refusal('优惠券不存在', 404, 404)
  return template
}

const isOpen = ({ status, validEnd }: Template) =>
  status === 'ACTIVE' && new Date(validEnd ?? '') > new Date()

export const countUsableCoupons = (id: string) =>
  userCoupons.records.filter(
    ({ userId, used, couponId }) => userId === id && !used && isOpen(findTemplate(couponId)),
  ).length

routes.get('/shop/coupons', (c) => c.json(success({ coupons: couponTemplates.records.filter(isOpen) })))

routes.get('/shop/coupons/my', (c) => {
  const { id } = needUser(c)
  const mine = userCoupons.records.filter(({ userId }) => userId === id)
  return c.json(success(mine.map((coupon) => ({ ...coupon, coupon: findTemplate(coupon.couponId) }))))
})

/** Goods that reach its threshold alone: first those of the kind in its name, such as 文房, then the best-selling. */
function listApplicableGoods({ name = '', scope, minAmount }: Template): ApplicableItem[] {
  const isNamed = ({ categoryLevel1 }: CatalogueProduct) => name.includes(categoryLevel1.slice(0, 2))
  return products.records
    .filter(({ price }) => scope !== 'COURSE' && price >= Number(minAmount))
    .sort((one, other) => Number(isNamed(other)) - Number(isNamed(one)) || other.salesCount - one.salesCount)
    .slice(0, 3)
    .map(({ id, title, cover, price }) => ({ id, type: 'product', name: title, image: cover, price }))
}

routes.get('/shop/coupons/:id', (c) => {
  const template = findTemplate(c.req.param('id'))
  const rules = [
    `每人限领 ${template.perUserLimit} 张，每笔订单限用一张`,
    '不抵运费，不找零',
    '订单取消或退款后，券退回账户，有效期不变',
  ]
  return c.json(success({ ...template, rules, applicableItems: listApplicableGoods(template) }))
})

routes.post('/shop/coupons/:id/claim', (c) => {
  const { id: userId } = needUser(c)
  const template = findTemplate(c.req.param('id'))
  const claimed = userCoupons.records.filter(
    (coupon) => coupon.userId === userId && coupon.couponId === template.id,
  )
  if (!isOpen(template)) throw new Refusal('优惠券已结束')
  if (claimed.length >= template.perUserLimit) throw new Refusal('你已领取过此优惠券')
  if (template.totalCount >= 0 && template.usedCount >= template.totalCount) throw new Refusal('优惠券已领完')
  template.usedCount++
  const coupon = { ...held(crypto.randomUUID(), template.id), userId }
  userCoupons.records.push(coupon)
  return c.json(success(coupon))
})

/**
 * What the coupon takes off goods of this amount, in yuan. Refuses one that cannot be used for them. Its threshold counts
 * for all that is ordered `together`.
 */
export function priceCoupon(
  userId: string,
  couponId: string,
  scope: string,
  goodsAmount: number,
  together: number,
): number {
  const coupon = userCoupons.records.find((one) => one.id === couponId && one.userId === userId)
  const template = coupon && findTemplate(coupon.couponId)
  if (!template || coupon.used || !isOpen(template)) throw new Refusal('优惠券已使用或已失效')
  if (template.scope !== 'ALL' && template.scope !== scope) throw new Refusal('优惠券不适用于此商品')
  if (together < Number(template.minAmount)) throw new Refusal(`优惠券满 ${template.minAmount} 元可用`)
  return Math.min(discountOf(template, goodsAmount), goodsAmount)
}

// What an order has named beside it must have been ordered too, and still stand.
beforePaying((order) => {
  const coupon = userCoupons.records.find(({ orderId }) => orderId === order.id)
  if (!coupon) return
  const together = orders.records.filter(
    ({ id, userId, clientRequestId = '', status }) =>
      id === order.id ||
      (userId === order.userId &&
        order.orderedWith?.includes(clientRequestId) &&
        (status === 'PENDING' || isPaidStatus(status))),
  )
  const amount = sumEntries(together.map(({ goodsAmount = 0 }) => ({ amount: goodsAmount })))
  if (amount < Number(findTemplate(coupon.couponId).minAmount))
    throw new Refusal('一同结算的商品不足优惠券的门槛，请取消此订单后重新下单')
})

export function spendCoupon(couponId: string, orderId: string): void {
  const coupon = userCoupons.records.find(({ id }) => id === couponId)
  Object.assign(coupon ?? {}, { used: true, usedAt: new Date().toISOString(), orderId })
}

export function returnCoupon(orderId: string): void {
  for (const coupon of userCoupons.records)
    if (coupon.orderId === orderId) Object.assign(coupon, { used: false, usedAt: null, orderId: undefined })
}

addPersonalData('orders', 'coupons', ownRecords(userCoupons))
