import { Refusal } from '@server/base/answers'
import { notify } from '@server/base/notify'
import { isAttended } from './attendedShops'
import type { Order } from './order'

/** Shops pack fast here: what is paid for is on its way a minute later. */
const packingTime = 60_000

const holds: { isWaiting(order: Order): boolean; reason: string }[] = []

/** Keeps goods in the shop although they are paid for, as long as the answer is true. */
export function holdParcelsWhile(isWaiting: (order: Order) => boolean, reason: string): void {
  holds.push({ isWaiting, reason })
}

/** Why the goods stay in the shop, if they must. */
export const findHold = (order: Order) => holds.find(({ isWaiting }) => isWaiting(order))?.reason

const findObstacle = (order: Order) =>
  order.type === 'PRODUCT' && order.status === 'PAID' ? findHold(order) : '订单当前状态不可发货'

type Parcel = NonNullable<Order['parcel']>

const tellBuyer = ({ userId, id }: Order, title: string, content: string) =>
  notify(userId, { type: 'PURCHASE', title, content, targetType: 'ORDER', targetId: id })

/** Hands the goods to the carrier. */
export function shipOrder(order: Order, parcel: Parcel, now = Date.now()): void {
  const obstacle = findObstacle(order)
  if (obstacle) throw new Refusal(obstacle)
  Object.assign(order, { status: 'SHIPPED', shippedAt: new Date(now).toISOString(), parcel })
  const { company, logisticsNo } = parcel
  tellBuyer(order, '商品已发货', `「${order.title}」已交${company}，运单号 ${logisticsNo}。`)
}

/** So that the same waybill again, as after a lost answer, changes nothing. */
export const isSentBy = ({ status, parcel }: Order, { company, logisticsNo }: Parcel) =>
  status === 'SHIPPED' && parcel?.company === company && parcel.logisticsNo === logisticsNo

export function correctParcel(order: Order, parcel: Parcel): void {
  if (order.status !== 'SHIPPED') throw new Refusal('只有运输中的订单可以修改运单')
  order.parcel = parcel
  const { company, logisticsNo } = parcel
  tellBuyer(order, '运单号已更正', `「${order.title}」的运单号是 ${company} ${logisticsNo}。`)
}

/** Ships in the shop's place, once the goods are packed. */
export function sendParcel(order: Order, now = Date.now()): Order {
  const isPacked = order.paidAt && now - Date.parse(order.paidAt) >= packingTime
  const logisticsNo = `SF${order.id.replace(/\D/g, '').padEnd(12, '0').slice(0, 12)}`
  if (isPacked && !isAttended(order) && !findObstacle(order))
    shipOrder(order, { company: '顺丰速运', logisticsNo }, now)
  return order
}

const hour = 3_600_000

/** How a parcel travels: what happens how many hours after it was sent, how the carrier counts that, and if it is near the buyer. */
const journey = [
  { after: 0, state: '1', status: '快件已揽收，已加固包装', isNear: false },
  { after: 6, state: '0', status: '快件已发往中转场', isNear: false },
  { after: 18, state: '0', status: '快件到达中转场', isNear: true },
  { after: 26, state: '5', status: '快递员正在派送，请保持电话畅通', isNear: true },
  { after: 30, state: '3', status: '快件已签收，感谢使用', isNear: true },
]

/** When the buyer had the goods in hand, by their own word or the carrier's; never for what is not on its way. */
export const findArrival = ({ shippedAt, completedAt }: Order): number =>
  completedAt || shippedAt
    ? Date.parse(completedAt ?? shippedAt!) + (completedAt ? 0 : journey.at(-1)!.after * hour)
    : Infinity

/** The newest first. */
export function followParcel({ shippedAt = '', completedAt, shippingInfo }: Order) {
  const end = completedAt ? Date.parse(completedAt) : Date.now()
  return journey
    .map(({ after, isNear, ...step }) => ({
      ...step,
      location: isNear && shippingInfo ? shippingInfo.city + shippingInfo.district : '',
      time: new Date(Date.parse(shippedAt) + after * hour).toISOString(),
    }))
    .filter(({ time }) => Date.parse(time) <= end)
    .reverse()
}
