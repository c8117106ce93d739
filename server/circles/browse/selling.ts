import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { grantRight, onRightsMoved, rights } from '@server/base/rights'
import type { Order } from '@server/orders/order'
import { type AppleListing, addOrderKind } from '@server/orders/orderKinds'
import { cancelOrder, channels, findOwnOrder, onOrderUndone, orderRight, orders } from '@server/orders/orders'
import { Hono } from 'hono'
import { formatPrice } from '@/core/format'
import { isPaidStatus } from '@/orders/serverOrder'
import { type Circle, needCircle, tellAbout } from './circles'
import {
  addMember,
  findMember,
  findMembership,
  findOwnerId,
  memberships,
  needEntry,
  removeMember,
} from './memberships'

const year = 365 * 86_400_000
const orderTypes = { join: 'CIRCLE_JOIN', renew: 'CIRCLE_RENEW' }
const isCircleOrder = ({ type }: Order) => Object.values(orderTypes).includes(type)

const listOrders = (circleId: string, userId: string) =>
  orders.records.filter(
    (order) => order.userId === userId && order.targetId === circleId && isCircleOrder(order),
  )

/** What somebody has paid for a circle and not got back, the oldest first. */
export const listPaidOrders = (circleId: string, userId: string) =>
  listOrders(circleId, userId).filter(({ status }) => isPaidStatus(status))

/** Before a membership is ended: paid afterwards, such an order would let its buyer in again, past a ban too. */
export function closeUnpaidOrders(circleId: string, userId: string): void {
  for (const order of listOrders(circleId, userId)) {
    channels.ask(order)
    if (order.status === 'PENDING') cancelOrder(order)
  }
}

/** When a membership ends that gets so much more time; renewing early loses no day. */
const extend = (expireAt: string | null | undefined, time: number) =>
  new Date(Math.max(Date.now(), expireAt ? Date.parse(expireAt) : 0) + time).toISOString()

/** The membership is what counts; the right is its receipt, which a guest can take along to an account. */
function admit({ id, type, userId, targetId, quantity, payAmount }: Order): void {
  const circle = needCircle(targetId)
  const before = findMembership(targetId, userId)
  const runsOut = circle.type === 'YEARLY' && before?.expireAt !== null
  const until = runsOut ? extend(before?.expireAt, quantity * year) : undefined
  addMember(targetId, userId, { expireAt: until ?? null })
  grantRight({ userId, kind: 'CIRCLE', targetId, refId: id, until })
  const title = describePerson(userId).nickname + (type === orderTypes.join ? '加入了圈子' : '续费了圈子')
  const content = `${circle.name} · ${formatPrice(payAmount)}`
  tellAbout(circle, findOwnerId(targetId), { title, content, category: 'TRADE', fromUserId: userId })
}

const canRenew = (circleId: string, userId: string) => Boolean(findMembership(circleId, userId)?.expireAt)

const toOffer = (what: string, { name, cover, price }: Circle) => ({
  title: `${what} · ${name}`,
  cover,
  price,
})

const listing: AppleListing = {
  businessType: 'CIRCLE',
  productType: 'NON_RENEWING_SUBSCRIPTION',
  readRules(circleId) {
    const { rules, requireRuleAck } = needCircle(circleId)
    const revision = rules.map(({ id, editedAt = '' }) => id + editedAt).join() || 'none'
    return { required: requireRuleAck, revision, items: rules }
  },
}

/** The App Store has one product for joining and for staying, with one name and one price. `check` refuses who may not buy. */
const describeForApple =
  (check: (circleId: string, userId: string) => unknown): AppleListing['describe'] =>
  (circleId, user) => {
    check(circleId, user.id)
    return toOffer('圈子会员', needCircle(circleId))
  }

function offerJoining(circleId: string, userId: string) {
  const circle = needCircle(circleId)
  if (findMember(circleId, userId)) throw new Refusal('你已是圈子成员')
  if (circle.type === 'FREE') throw new Refusal('该圈子无需付费')
  needEntry(circleId, userId)
  return toOffer('加入圈子', circle)
}

addOrderKind(orderTypes.join, {
  describe: (circleId, user) => offerJoining(circleId, user.id),
  deliver: admit,
  apple: {
    ...listing,
    describe: describeForApple(offerJoining),
    isMeant: (circleId, { id }) => !canRenew(circleId, id),
  },
})

/** Who renews before their year is over pays nine tenths, in whole yuan. */
function offerRenewal(circleId: string, userId: string) {
  const circle = needCircle(circleId)
  if (!findMembership(circleId, userId)) throw new Refusal('你还不是该圈子成员')
  if (circle.type !== 'YEARLY' || !canRenew(circleId, userId)) throw new Refusal('该圈子无需续费')
  const memberPrice = Math.min(circle.price, Math.round(circle.price * 0.9) || circle.price)
  return { ...toOffer('圈子续费', circle), price: findMember(circleId, userId) ? memberPrice : circle.price }
}

addOrderKind(orderTypes.renew, {
  describe: (circleId, user) => offerRenewal(circleId, user.id),
  deliver: admit,
  apple: {
    ...listing,
    describe: describeForApple(offerRenewal),
    isMeant: (circleId, { id }) => canRenew(circleId, id),
  },
})

onOrderUndone((order) => {
  const membership = findMembership(order.targetId, order.userId)
  if (!membership || order.status !== 'REFUNDED' || !isCircleOrder(order)) return
  rights.records = rights.records.filter(({ refId }) => refId !== order.id)
  if (order.type === orderTypes.join) removeMember(membership)
  else if (membership.expireAt)
    membership.expireAt = new Date(Date.parse(membership.expireAt) - order.quantity * year).toISOString()
})

onRightsMoved((fromId, toId) => {
  for (const moved of memberships.records.filter(({ userId }) => userId === fromId)) {
    const own = findMembership(moved.circleId, toId)
    if (!own) {
      moved.userId = toId
      continue
    }
    const left = moved.expireAt && Math.max(0, Date.parse(moved.expireAt) - Date.now())
    if (own.expireAt) own.expireAt = typeof left === 'number' ? extend(own.expireAt, left) : null
    removeMember(moved)
  }
})

export const routes = new Hono()

const toPrepared = ({ id, amount, reused }: ReturnType<typeof orderRight>) =>
  success({ orderId: id, priceYuan: amount, reused })

routes.post('/circles/:id/join/prepare', (c) =>
  c.json(toPrepared(orderRight(needUser(c), orderTypes.join, c.req.param('id')))),
)

routes.get('/circles/:id/renew/quote', (c) => {
  const circle = needCircle(c.req.param('id'))
  const { price } = offerRenewal(circle.id, needUser(c).id)
  const quote = (years: number) => ({ priceYuan: price * years, originalPriceYuan: circle.price * years })
  return c.json(success({ ...quote(1), twoYear: quote(2) }))
})

routes.post('/circles/:id/renew', async (c) => {
  const user = needUser(c)
  const years = (await readBody(c)).years === 2 ? 2 : 1
  return c.json(toPrepared(orderRight(user, orderTypes.renew, c.req.param('id'), years)))
})

// The payment itself has let the buyer in, once. Confirming only asks the channel, and can be repeated.
for (const [step, type] of Object.entries(orderTypes))
  routes.post(`/circles/:circleId/${step}/confirm`, async (c) => {
    const { id: userId } = needUser(c)
    const order = findOwnOrder(userId, readText((await readBody(c)).orderId), true)
    if (order.type !== type || order.targetId !== c.req.param('circleId')) throw new Refusal('订单与圈子不符')
    if (!isPaidStatus(order.status)) throw new Refusal('订单尚未支付')
    return c.json(success({ joined: true, expireAt: findMembership(order.targetId, userId)?.expireAt }))
  })
