import { toBeijingDate } from '@server/base/beijingTime'
import { book } from '@server/base/ledger'
import { daysAgo } from '@server/base/records'
import { listEvents, type RoomEvent } from '@server/live/rooms/events'
import { onRoom } from '@server/live/rooms/life'
import { isOver, listRoomsEverMade, type Room, startOf } from '@server/live/rooms/rooms'
import { coinRate } from '@server/payments/coins'
import { roundPrice } from '@/core/format'
import { liveEarningsRanges } from '@/live/service/catalogues'
import type { LiveEarnings } from '@/live/service/officeRecords'
import { growthOf, sumGifts, sumOf, sumSales } from './figures'

const shareOfGifts = 0.5
const shareOfSales = 0.1

/** Rounded for each order, so that the lines and the wallet agree to the cent. */
const shareOfSale = ({ amount }: { amount: number }) => roundPrice(amount * shareOfSales)

/** One line for each product and each kind of gift. */
function listLines(room: Room, counts: (event: RoomEvent) => boolean = () => true) {
  const sold = listEvents(room, 'sale').filter(counts)
  const goods = sumSales(room, counts).map(({ productId, title, sales, revenue }) => ({
    type: 'goods' as const,
    desc: `${title} × ${sales}`,
    amount: sumOf(
      sold.filter((sale) => sale.productId === productId),
      shareOfSale,
    ),
    gmv: revenue,
  }))
  const rewards = sumGifts(room, counts).map(({ name, count, paidCoin }) => ({
    type: 'reward' as const,
    desc: `${name} × ${count}`,
    amount: roundPrice((paidCoin / coinRate) * shareOfGifts),
    gmv: 0,
  }))
  const live = { live: room.title, date: toBeijingDate(startOf(room)) }
  return [...goods, ...rewards].map((line, index) => ({ id: `${room.id}-${index}`, ...live, ...line }))
}

/** The latest live first. */
function listEarned(hostId: string, fromDaysAgo: number, toDaysAgo: number) {
  const [from, to] = [daysAgo(fromDaysAgo), daysAgo(toDaysAgo)]
  return listRoomsEverMade()
    .filter((room) => room.hostId === hostId)
    .sort((one, other) => startOf(other) - startOf(one))
    .flatMap((room) => listLines(room, ({ createdAt }) => createdAt > from && createdAt <= to))
}

const totalOf = (lines: { amount: number }[]) => sumOf(lines, ({ amount }) => amount)

/** For the last seven days, unless a known range is asked for. */
export function describeEarnings(hostId: string, range?: string): LiveEarnings {
  const { key } = liveEarningsRanges.find((one) => one.key === range) ?? liveEarningsRanges[0]
  const days = Number.parseInt(key, 10)
  const records = listEarned(hostId, days, 0)
  const total = totalOf(records)
  return {
    ranges: liveEarningsRanges,
    stats: {
      total,
      reward: totalOf(records.filter(({ type }) => type === 'reward')),
      goods: totalOf(records.filter(({ type }) => type === 'goods')),
      gmv: sumOf(records, ({ gmv }) => gmv),
      trend: growthOf(total, totalOf(listEarned(hostId, 2 * days, days))),
    },
    records,
  }
}

// A live pays its host once it is over.
onRoom('ended', (room) => {
  const amount = totalOf(listLines(room).filter(({ type }) => type === 'reward'))
  if (amount)
    book({
      userId: room.hostId,
      currency: 'income',
      amount,
      scene: 'earning',
      description: `直播打赏 · ${room.title}`,
      refId: room.id,
    })
  for (const sale of listEvents(room, 'sale')) bookSale(room, sale)
})

/** For an order that is paid, or refunded, once its live is over. */
export function bookSale(room: Room, sale: { orderId: string; amount: number }, isRefund = false): void {
  const amount = shareOfSale(sale)
  if (!isOver(room) || !amount) return
  book({
    userId: room.hostId,
    currency: 'income',
    amount: isRefund ? -amount : amount,
    scene: isRefund ? 'earning_refund' : 'earning',
    description: `${isRefund ? '直播带货退款' : '直播带货'} · ${room.title}`,
    refId: `live-${sale.orderId}`,
    orderId: sale.orderId,
  })
}
