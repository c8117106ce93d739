import { beijingMidnight, toBeijingDate } from '@server/base/beijingTime'
import { later } from '@server/base/later'
import { book, sowEntries } from '@server/base/ledger'
import { daysAgo, keepShared, newestFirst } from '@server/base/records'
import type { Order } from '@server/orders/order'
import { onOrderPaid, onOrderUndone } from '@server/orders/orders'
import { roundPrice } from '@/core/format'
import { bindCustomer, findStationOfCustomer } from './customers'
import { firstSales } from './firstSales'
import { findOperator } from './operators'
import { type CommissionType, commissionRates, operatorPlan } from './plans'
import { findStation, type Station } from './stations'
import { isActive } from './term'
import { findLastVisited } from './visits'

interface Sale {
  orderId: string
  stationId: string
  buyerId: string
  type: CommissionType
  title: string
  /** Yuan that the customer has paid. */
  amount: number
  createdAt: string
}

export interface Commission extends Sale {
  id: string
  rate: number
  earned: number
  /** What the platform pays the station's operator on top. */
  mgmtBonus: number
  /** In the wallets. */
  isSettled: boolean
}

const settlementDay = 25

/** The 25th of the month after this time, in Beijing. */
export function settleDateOf(time: string | number): string {
  const [year, month] = toBeijingDate(time).split('-').map(Number)
  return new Date(Date.UTC(year, month, settlementDay)).toISOString().slice(0, 10)
}

const dueAt = ({ createdAt }: Sale) => beijingMidnight(settleDateOf(createdAt))

const findOperatorOfSale = ({ stationId }: Sale) => findOperator(findStation(stationId)?.operatorId)

function toCommission(sale: Sale): Commission {
  const rate = commissionRates[sale.type]
  const earned = roundPrice(sale.amount * rate)
  const operator = findOperatorOfSale(sale)
  const mgmtBonus = operator && isActive(operator) ? roundPrice(earned * operatorPlan.managementRate) : 0
  return { ...sale, id: sale.orderId, rate, earned, mgmtBonus, isSettled: dueAt(sale) <= Date.now() }
}

/** What a commission brings its station's master and their operator. */
function toEntries(commission: Commission) {
  const { id, orderId, stationId, title, earned, mgmtBonus } = commission
  const station = findStation(stationId)
  const shares = [
    [station?.userId, earned, `分站佣金：${title}`, `commission-${id}`],
    [findOperatorOfSale(commission)?.userId, mgmtBonus, `团队管理奖：${station?.name}`, `bonus-${id}`],
  ] as const
  return shares.flatMap(([userId, amount, description, refId]) =>
    userId && amount
      ? [{ userId, currency: 'income' as const, scene: 'earning', amount, description, refId, orderId }]
      : [],
  )
}

const commissions = keepShared<Commission>()
const firstCommissions = keepShared<Commission>()
firstCommissions.sow(() => firstSales().map(toCommission))
commissions.sow(() => structuredClone(firstCommissions.records))

sowEntries(() =>
  firstCommissions.records
    .filter(({ isSettled }) => isSettled)
    .flatMap((commission) => {
      const createdAt = new Date(dueAt(commission)).toISOString()
      return toEntries(commission).map((entry) => ({ ...entry, id: entry.refId, createdAt }))
    }),
)

function settle(commission: Commission): void {
  if (commission.isSettled || !commissions.records.includes(commission)) return
  commission.isSettled = true
  for (const entry of toEntries(commission)) book(entry)
}

/** The newest first; of refunded orders there are none. */
export function listCommissions(station: Station): Commission[] {
  const own = commissions.records.filter(({ stationId }) => stationId === station.id)
  for (const commission of own) if (dueAt(commission) <= Date.now()) settle(commission)
  return own.sort(newestFirst)
}

/** By Beijing's calendar. */
export const ofThisMonth = (list: Commission[]) =>
  list.filter(({ createdAt }) => toBeijingDate(createdAt).startsWith(toBeijingDate().slice(0, 7)))

export const sumCommissions = (list: Commission[], what: 'amount' | 'earned' | 'mgmtBonus') =>
  roundPrice(list.reduce((sum, commission) => sum + commission[what], 0))

/** The figures of a station, the same on every page that shows them. */
export function sumStation(station: Station) {
  const all = listCommissions(station)
  const month = ofThisMonth(all)
  return {
    totalEarning: sumCommissions(all, 'earned'),
    monthEarning: sumCommissions(month, 'earned'),
    monthAmount: sumCommissions(month, 'amount'),
    monthOrders: month.length,
    mgmtBonus: sumCommissions(all, 'mgmtBonus'),
  }
}

const typesOfOrders: Partial<Record<string, CommissionType>> = {
  COURSE: 'COURSE',
  PRODUCT: 'PRODUCT',
  MEMBER: 'MEMBER',
  CIRCLE_JOIN: 'CIRCLE',
  CIRCLE_RENEW: 'CIRCLE',
  YUNZHU_MEMBER: 'BOT',
  VOICE_MINUTES: 'BOT',
}

onOrderPaid(({ id: orderId, userId: buyerId, referrerId, title, payAmount: amount, ...order }: Order) => {
  const type = typesOfOrders[order.type]
  if (!type) return
  // The order for a circle never names a referrer.
  bindCustomer(buyerId, referrerId ?? findLastVisited(buyerId)?.code)
  const station = findStationOfCustomer(buyerId)
  if (!station || !isActive(station) || !amount) return
  const sale = { orderId, stationId: station.id, buyerId, type, title, amount, createdAt: daysAgo(0) }
  const commission = toCommission(sale)
  commissions.records.push(commission)
  later(`结算${station.name}的佣金：${title}`, () => settle(commission), dueAt(sale) - Date.now())
})

onOrderUndone((order) => {
  const commission = commissions.records.find(({ orderId }) => orderId === order.id)
  if (!commission) return
  commissions.remove((one) => one === commission)
  if (!commission.isSettled) return
  // A circle gives back only what is left of its fee, and nobody loses more by a refund than the buyer gets.
  const refunded = order.circleRefundAmount ?? order.payAmount
  for (const { amount, ...entry } of toEntries(commission))
    book({
      ...entry,
      scene: 'earning_refund',
      amount: -Math.min(amount, refunded),
      description: `退款：${commission.title}`,
    })
})
