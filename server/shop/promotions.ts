import { findAccount, needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { banshan, suMing, zhouWanqing } from '@server/base/authors'
import { later } from '@server/base/later'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { findAnyProduct } from '@server/catalogue/products'
import { findAddress } from '@server/orders/addresses'
import { refundUnasked } from '@server/orders/afterSales/afterSales'
import { addOrder, cancelOrder, channels, orders } from '@server/orders/orders'
import { holdParcelsWhile } from '@server/orders/parcels'
import { pastOrderId } from '@server/orders/pastOrders'
import { changeStock } from '@server/orders/stock'
import { Hono } from 'hono'
import type { RawGroupBuy, RawGroupResult, RawParticipation } from '@/shop/promotions/groupBuys'
import { nameGoods } from './checkout'
import { listActiveFlashSales } from './flashSales'
import { chooseProduct, describeProduct, findProduct } from './products'

interface Activity {
  id: string
  productId: string
  groupPrice: number
  minMembers: number
  expireMinutes: number
}

interface Member {
  userId: string
  joinedAt: string
  /** Counts once it is paid; the first members of all came before this server. */
  orderId?: string
}

interface Group {
  id: string
  activityId: string
  members: Member[]
}

const minutesAgo = (minutes: number) => new Date(Date.now() - minutes * 60_000).toISOString()

export const groupBuys = keep((): Activity[] => [
  { id: '1301', productId: '5006', groupPrice: 79, minMembers: 2, expireMinutes: 1440 },
  { id: '1302', productId: '5023', groupPrice: 59, minMembers: 3, expireMinutes: 1440 },
  { id: '1303', productId: '5016', groupPrice: 39, minMembers: 2, expireMinutes: 720 },
  { id: '1304', productId: '5020', groupPrice: 49.9, minMembers: 4, expireMinutes: 1440 },
])

export const groups = keep((): Group[] => [
  { id: '1401', activityId: '1301', members: [{ userId: zhouWanqing.id, joinedAt: minutesAgo(95) }] },
  {
    id: '1402',
    activityId: '1302',
    members: [
      { userId: zhouWanqing.id, joinedAt: minutesAgo(600) },
      { userId: readerId, joinedAt: minutesAgo(420) },
    ],
  },
  {
    id: '1403',
    activityId: '1303',
    members: [
      { userId: suMing.id, joinedAt: daysAgo(9.3) },
      { userId: readerId, joinedAt: daysAgo(9.1), orderId: pastOrderId('5016') },
    ],
  },
  {
    id: '1404',
    activityId: '1304',
    members: [
      { userId: readerId, joinedAt: daysAgo(15), orderId: pastOrderId('5020') },
      { userId: banshan.id, joinedAt: daysAgo(14.6) },
    ],
  },
  { id: '1405', activityId: '1304', members: [{ userId: suMing.id, joinedAt: minutesAgo(200) }] },
])

export const routes = new Hono()

const isOnSale = ({ productId }: { productId: string }) => Boolean(findProduct(productId))
const describe = (productId: string) => describeProduct(findAnyProduct(productId)!)

routes.get('/marketing/flash-sales/active', (c) => {
  const sales = listActiveFlashSales().map((sale) => ({
    ...sale,
    items: sale.items.filter(isOnSale).map((item) => ({ ...item, product: describe(item.productId) })),
  }))
  return c.json(success(sales))
})

const orderOf = ({ orderId }: Member) => orders.records.find(({ id }) => id === orderId)
const isIn = (member: Member) => !member.orderId || Boolean(orderOf(member)?.paidAt)
const activityOf = ({ activityId }: Group) => groupBuys.records.find(({ id }) => id === activityId)!
const groupsOf = (activityId: string) => groups.records.filter((group) => group.activityId === activityId)

const countPaid = ({ members }: Group) => members.filter(isIn).length
const isFull = (group: Group) => countPaid(group) >= activityOf(group).minMembers
const timeLeft = (group: Group) =>
  Date.parse(group.members[0].joinedAt) + activityOf(group).expireMinutes * 60_000 - Date.now()

/** When its time is over a group takes no more money; if it is not full then, it gives everybody theirs back. */
function settle(group: Group): 'WAITING' | 'SUCCESS' | 'REFUNDED' {
  if (timeLeft(group) > 0) return isFull(group) ? 'SUCCESS' : 'WAITING'
  const placed = group.members.flatMap((member) => orderOf(member) ?? [])
  for (const order of placed) channels.ask(order)
  for (const order of placed) if (order.status === 'PENDING') cancelOrder(order)
  if (isFull(group)) return 'SUCCESS'
  for (const order of placed) refundUnasked(order, '拼团未成功，自动退款')
  return 'REFUNDED'
}

holdParcelsWhile(
  ({ id }) =>
    groups.records.some((group) => group.members.some(({ orderId }) => orderId === id) && !isFull(group)),
  '正在等待成团，未成团将自动退款',
)

/** A group can be joined once its leader has paid. */
const listOpenGroups = (activityId: string) =>
  groupsOf(activityId).filter((group) => settle(group) === 'WAITING' && countPaid(group) > 0)

/** A group's price is compared with what one person would pay today, not with a list price. */
function describeGoods({ productId }: Activity) {
  const product = describe(productId)
  return { ...product, originalPrice: product.effectivePrice }
}

const describeActivity = (activity: Activity): RawGroupBuy => ({
  ...activity,
  product: describeGoods(activity),
  // Of the open group that has come furthest: a full one must not make the whole activity look closed.
  joinedCount: Math.max(0, ...listOpenGroups(activity.id).map(countPaid)),
})

function findActivity(id: string): Activity {
  const activity = groupBuys.records.find((one) => one.id === id)
  if (!activity) throw new Refusal('拼团活动已结束', 404, 404)
  return activity
}

const describeMembers = ({ members }: Group) =>
  members.filter(isIn).map(({ userId, joinedAt }, index) => {
    const { nickname, avatar } = findAccount(userId) ?? {}
    return { nickname, avatar, joinedAt, isLeader: !index }
  })

/** The last group of this activity that the person has joined and not given up again, and how it stands for them. */
function findParticipation(userId: string, activityId: string) {
  for (const group of groupsOf(activityId)) settle(group)
  const isTheirs = (member: Member) => member.userId === userId && orderOf(member)?.status !== 'CANCELLED'
  const seats = groupsOf(activityId).flatMap((group) =>
    group.members.filter(isTheirs).map((member) => ({ group, member })),
  )
  const [last] = seats.sort((one, other) => other.member.joinedAt.localeCompare(one.member.joinedAt))
  if (!last) return undefined
  const { group, member } = last
  const outcome = settle(group)
  // A group that others have filled is no success for somebody who has not paid.
  return {
    group,
    order: orderOf(member),
    isPaid: isIn(member),
    status: outcome === 'SUCCESS' && !isIn(member) ? 'WAITING' : outcome,
  }
}

routes.get('/marketing/group-buys/active', (c) =>
  c.json(success(groupBuys.records.filter(isOnSale).map(describeActivity))),
)

routes.get('/marketing/group-buys/my', (c) => {
  const { id: userId } = needUser(c)
  const mine = groupBuys.records.flatMap((activity): RawParticipation | [] => {
    const { group, status, isPaid } = findParticipation(userId, activity.id) ?? {}
    if (!group || !isPaid) return [] // the unpaid order waits among the orders
    return {
      groupBuyId: activity.id,
      groupBuy: describeActivity(activity),
      status,
      joinedCount: countPaid(group),
      isLeader: group.members[0].userId === userId,
      startedAt: group.members[0].joinedAt,
    }
  })
  return c.json(success(mine))
})

routes.get('/marketing/group-buys/:id/detail', (c) => {
  const activity = findActivity(c.req.param('id'))
  const open = listOpenGroups(activity.id)
  return c.json(
    success({
      ...describeActivity(activity),
      groups: open.map((group) => {
        const members = describeMembers(group)
        return { groupId: group.id, members, currentMembers: members.length }
      }),
    }),
  )
})

routes.post('/marketing/group-buys/:id/join', async (c) => {
  const user = needUser(c)
  const activity = findActivity(c.req.param('id'))
  const groupId = readText((await readBody(c)).groupId)
  const own = findParticipation(user.id, activity.id)
  if (own && own.status !== 'REFUNDED') {
    const { group, order } = own
    if (order) channels.ask(order)
    if (order?.status !== 'PENDING') throw new Refusal('同一拼团活动每人限参与一次')
    // The same wish again, after a lost answer or a payment that was left, is the same order.
    if (groupId ? group.id === groupId : group.members[0].userId === user.id)
      return c.json(success({ orderId: order.id, amount: order.amount, groupId: group.id }))
  }
  const joined = listOpenGroups(activity.id).find(({ id }) => id === groupId)
  if (groupId && !joined) throw new Refusal('该团已满或已结束，请换一个团')
  const { product, stock } = chooseProduct(activity.productId, '')
  if (!stock) throw new Refusal('库存不足')
  const order = addOrder(user, {
    ...nameGoods(product),
    amount: activity.groupPrice,
    shippingInfo: { ...findAddress(user.id, '') },
  })
  changeStock(product.id, '', -1, { type: 'SALE_OUT', orderId: order.id })
  if (own?.order?.status === 'PENDING') cancelOrder(own.order) // who has not paid yet may change their mind
  const group = joined ?? { id: crypto.randomUUID(), activityId: activity.id, members: [] }
  group.members.push({ userId: user.id, joinedAt: new Date().toISOString(), orderId: order.id })
  if (!joined) groups.records.push(group)
  later(`拼团到期：${product.title}`, () => settle(group), timeLeft(group))
  return c.json(success({ orderId: order.id, amount: order.amount, groupId: group.id }))
})

routes.get('/marketing/group-buys/:id/my-result', (c) => {
  const { id: userId } = needUser(c)
  const activity = findActivity(c.req.param('id'))
  const own = findParticipation(userId, activity.id)
  if (!own) throw new Refusal('你尚未参与此拼团')
  const { group, order, status } = own
  const members = describeMembers(group)
  const result: RawGroupResult = {
    status,
    product: { ...describeGoods(activity), price: activity.groupPrice },
    members,
    minMembers: activity.minMembers,
    currentMembers: members.length,
    paidAt: order?.paidAt,
    refundedAt: order?.refundedAt,
    refundAmount: order?.payAmount,
    orderId: order?.id,
    groupId: group.id,
  }
  return c.json(success(result))
})
