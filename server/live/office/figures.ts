import { findAccount } from '@server/base/accounts'
import { seededRandom } from '@server/base/seededRandom'
import { countComments } from '@server/content/comments'
import { countFigures, listEvents, type RoomEvent } from '@server/live/rooms/events'
import { isOver, listRoomsOf, type Room, roomTarget, secondsOnAir, startOf } from '@server/live/rooms/rooms'
import { findProduct } from '@server/shop/products'
import { roundPrice } from '@/core/format'
import type { TrendPoint } from '@/live/service/analytics'

export const sumOf = <Item>(items: Item[], measure: (item: Item) => number) =>
  roundPrice(items.reduce((sum, item) => sum + measure(item), 0))

function groupBy<Item>(items: Item[], keyOf: (item: Item) => string): Item[][] {
  return [...new Set(items.map(keyOf))].map((key) => items.filter((item) => keyOf(item) === key))
}

/** Per cent, to one decimal; 0 when there was nothing before. */
export const growthOf = (now: number, before: number) =>
  before ? Math.round(((now - before) / before) * 1000) / 10 : 0

type Filter = (event: RoomEvent) => boolean
const always: Filter = () => true

/** By kind of gift, the dearest sum first. */
export const sumGifts = (room: Room, counts = always) =>
  groupBy(listEvents(room, 'gift').filter(counts), ({ giftId }) => giftId)
    .map((gifts) => ({
      name: gifts[0].name,
      count: sumOf(gifts, ({ quantity }) => quantity),
      totalCoin: sumOf(gifts, ({ totalCoin }) => totalCoin),
      paidCoin: sumOf(gifts, ({ totalCoin, givenCoin = 0 }) => totalCoin - givenCoin),
    }))
    .sort((one, other) => other.totalCoin - one.totalCoin)

/** By product, the best first. */
export const sumSales = (room: Room, counts = always) =>
  groupBy(listEvents(room, 'sale').filter(counts), ({ productId }) => productId)
    .map((sales) => ({
      productId: sales[0].productId,
      title: findProduct(sales[0].productId)?.title ?? '已下架商品',
      sales: sumOf(sales, ({ quantity }) => quantity),
      revenue: sumOf(sales, ({ amount }) => amount),
    }))
    .sort((one, other) => other.revenue - one.revenue)

export function describeOverview(room: Room) {
  const { views, peakOnline, giftCoin } = countFigures(room)
  const sales = listEvents(room, 'sale')
  return {
    title: room.title,
    startTime: room.startTime,
    status: room.status,
    viewCount: views,
    peakOnline,
    gmv: sumOf(sales, ({ amount }) => amount),
    orderCount: new Set(sales.map(({ orderId }) => orderId)).size,
    commentCount: countComments(roomTarget(room), room.hostId),
    giftCount: listEvents(room, 'gift').length,
    totalGiftCoin: giftCoin,
  }
}

/** Who was there before the server started: it fills up to its seeded peak, then thins out. */
function drawSeededAudience({ id, seeded }: Room, minutes: number): number[] {
  if (seeded.online) return Array(minutes).fill(seeded.online)
  const draw = seededRandom(id)
  const peakAt = Math.floor((minutes * (35 + draw(25))) / 100)
  return Array.from({ length: minutes }, (_, minute) => {
    if (minute === peakAt) return seeded.peakOnline
    const share =
      minute < peakAt ? Math.sqrt((minute + 1) / peakAt) : 1 - ((minute - peakAt) / minutes) ** 2 * 1.4
    return Math.floor((seeded.peakOnline * share * (91 + draw(7))) / 100)
  })
}

/** One point for each minute on air that has begun, with the most that were online in it. */
export function listTrend(room: Room): TrendPoint[] {
  if (room.status === 'WAITING') return []
  const minuteOf = ({ createdAt }: RoomEvent) => Math.floor((Date.parse(createdAt) - startOf(room)) / 60_000)
  const moves = [...listEvents(room, 'enter'), ...listEvents(room, 'leave')].sort((one, other) =>
    one.createdAt.localeCompare(other.createdAt),
  )
  const allSales = listEvents(room, 'sale')
  let staying = 0
  return drawSeededAudience(room, Math.floor(secondsOnAir(room) / 60) + 1).map((seeded, minute) => {
    const counts = moves.filter((move) => minuteOf(move) === minute).map(({ online }) => online)
    const sales = allSales.filter((sale) => minuteOf(sale) === minute)
    const online = Math.max(seeded, staying, ...counts)
    staying = counts.at(-1) ?? staying
    return {
      minute: new Date(startOf(room) + minute * 60_000).toISOString(),
      online,
      orders: sales.length,
      gmv: sumOf(sales, ({ amount }) => amount),
    }
  })
}

export function describeReport(room: Room) {
  const trend = listTrend(room)
  return {
    avgOnline: Math.round(sumOf(trend, ({ online }) => online) / (trend.length || 1)),
    durationMinutes: Math.round(secondsOnAir(room) / 60),
    totalComments: countComments(roomTarget(room), room.hostId),
    totalLikes: countFigures(room).likes,
  }
}

/** Against the host's live before this one. A figure that was 0 then has no change. */
export function compareWithPrevious(room: Room) {
  const [previous] = listRoomsOf(room.hostId)
    .filter((one) => isOver(one) && startOf(one) < startOf(room))
    .sort((one, other) => startOf(other) - startOf(one))
  if (!previous) return { previous: null }
  const [now, before] = [room, previous].map(describeOverview)
  const change = (figure: 'viewCount' | 'peakOnline' | 'gmv' | 'orderCount') => {
    const growth = growthOf(now[figure], before[figure])
    return before[figure] ? `${growth > 0 ? '+' : ''}${growth}%` : undefined
  }
  return {
    previous: { id: previous.id, title: previous.title },
    changes: {
      views: change('viewCount'),
      peakOnline: change('peakOnline'),
      gmv: change('gmv'),
      orders: change('orderCount'),
    },
  }
}

/** Of those who came, gave or bought, and whose profile says it. */
export function describeGenders(room: Room): string {
  const events = (['enter', 'gift', 'sale'] as const).flatMap((kind) => listEvents(room, kind))
  const genders = [...new Set(events.map(({ userId }) => userId))].map((id) => findAccount(id)?.gender)
  const [men, women] = ['male', 'female'].map((gender) => genders.filter((one) => one === gender).length)
  return men + women ? `男 ${men} / 女 ${women}` : '--'
}
