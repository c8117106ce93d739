import { findAccount, needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { zhouWanqing } from '@server/base/authors'
import { later } from '@server/base/later'
import { readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { findAddress } from '@server/orders/addresses'
import { addOrder, cancelOrder, channels, orders, refundOrder } from '@server/orders/orders'
import { holdParcelsWhile } from '@server/orders/parcels'
import { Hono } from 'hono'
import type { RawGroupBuy, RawGroupResult, RawParticipation } from '@/shop/promotions/groupBuys'
import { nameGoods } from './checkout'
import { listActiveFlashSales } from './flashSales'
import { changeStock, chooseProduct, describeProduct, findProduct } from './products'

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
])

export const routes = new Hono()

const describe = (productId: string) => describeProduct(findProduct(productId)!)

routes.get('/marketing/flash-sales/active', (c) => {
  const sales = listActiveFlashSales().map((sale) => ({
    ...sale,
    items: sale.items.map((item) => ({ ...item, product: describe(item.productId) })),
  }))
  return c.json(success(sales))
})

const orderOf = ({ orderId }: Member) => orders.records.find(({ id }) => id === orderId)
const isIn = (member: Member) => !member.orderId || Boolean(orderOf(member)?.paidAt)
const activityOf = ({ activityId }: Group) => groupBuys.records.find(({ id }) => id === activityId)!
const groupsOf = (activityId: string) => groups.records.filter((group) => group.activityId === activityId)

const isFull = (group: Group) => group.members.filter(isIn).length >= activityOf(group).minMembers
const timeLeft = (group: Group) =>
  Date.parse(group.members[0].joinedAt) + activityOf(group).expireMinutes * 60_000 - Date.now()

/** A group that was not full in time gives everybody their money back, and takes none any more. */
function settle(group: Group): 'WAITING' | 'SUCCESS' | 'REFUNDED' {
  if (!isFull(group) && timeLeft(group) > 0) return 'WAITING'
  const placed = group.members.flatMap((member) => orderOf(member) ?? [])
  for (const order of placed) channels.ask(order)
  if (isFull(group)) return 'SUCCESS'
  for (const order of placed)
    if (order.status === 'PENDING') cancelOrder(order)
    else refundOrder(order)
  return 'REFUNDED'
}

holdParcelsWhile(({ id }) =>
  groups.records.some((group) => group.members.some(({ orderId }) => orderId === id) && !isFull(group)),
)

const describeActivity = (activity: Activity): RawGroupBuy => ({
  ...activity,
  product: describe(activity.productId),
  joinedCount: groupsOf(activity.id).flatMap(({ members }) => members.filter(isIn)).length,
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

/** The groups that this person has joined and not given up again. */
const groupsWith = (userId: string) =>
  groups.records.filter(({ members }) =>
    members.some((member) => member.userId === userId && orderOf(member)?.status !== 'CANCELLED'),
  )

routes.get('/marketing/group-buys/active', (c) => c.json(success(groupBuys.records.map(describeActivity))))

routes.get('/marketing/group-buys/my', (c) => {
  const { id: userId } = needUser(c)
  const mine = groupsWith(userId).map((group): RawParticipation => {
    const activity = activityOf(group)
    return {
      groupBuyId: activity.id,
      groupBuy: describeActivity(activity),
      status: settle(group),
      joinedCount: group.members.filter(isIn).length,
      isLeader: group.members[0].userId === userId,
      startedAt: group.members[0].joinedAt,
    }
  })
  return c.json(success(mine))
})

routes.get('/marketing/group-buys/:id/detail', (c) => {
  const activity = findActivity(c.req.param('id'))
  const open = groupsOf(activity.id).filter((group) => settle(group) === 'WAITING')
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
  if (groupsWith(user.id).some(({ activityId }) => activityId === activity.id))
    throw new Refusal('同一拼团活动每人限参与一次')
  const joined = groupsOf(activity.id).find(({ id }) => id === groupId)
  if (groupId && (!joined || settle(joined) !== 'WAITING')) throw new Refusal('该团已满或已结束，请换一个团')
  const { product, stock } = chooseProduct(activity.productId, '')
  if (!stock) throw new Refusal('库存不足')
  const order = addOrder(user, {
    ...nameGoods(product),
    amount: activity.groupPrice,
    shippingInfo: { ...findAddress(user.id, '') },
  })
  changeStock(product.id, '', -1)
  const group = joined ?? { id: crypto.randomUUID(), activityId: activity.id, members: [] }
  group.members.push({ userId: user.id, joinedAt: new Date().toISOString(), orderId: order.id })
  if (!joined) groups.records.push(group)
  later(`拼团到期：${product.title}`, () => settle(group), timeLeft(group))
  return c.json(success({ orderId: order.id, amount: order.amount, groupId: group.id }))
})

routes.get('/marketing/group-buys/:id/my-result', (c) => {
  const { id: userId } = needUser(c)
  const activity = findActivity(c.req.param('id'))
  const group = groupsWith(userId).find(({ activityId }) => activityId === activity.id)
  if (!group) throw new Refusal('你尚未参与此拼团')
  const status = settle(group)
  const order = orderOf(group.members.find((member) => member.userId === userId)!)
  const members = describeMembers(group)
  const result: RawGroupResult = {
    status,
    product: { ...describe(activity.productId), price: activity.groupPrice },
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
