import { beijingMidnight, toBeijingDate, toBeijingTime } from '@server/base/beijingTime'
import type { Shop } from '@server/business/merchant/office/shops'
import { isSale, listShopOrders, sumPaid } from '@server/business/merchant/orders/shopOrders'
import type { Order } from '@server/orders/order'
import type { MerchantRevenueSummary, MerchantSettlement } from '@/business/merchant/revenue/revenue'
import { roundToCents, toCents } from '@/core/format'

const day = 86_400_000

/** A bill is paid so long after its period has ended. */
const paymentDelay = 3.5 * day

/** Rounded for each order, so that bills and totals add up to the cent. */
const sumFees = ({ shareRate }: Shop, list: Order[]) =>
  list.reduce((cents, { payAmount }) => cents + toCents(payAmount * (1 - shareRate)), 0) / 100

/** The first day of the half month in which a moment lies. */
function findPeriod(time: string | number): string {
  const date = toBeijingDate(time)
  return date.slice(0, 8) + (Number(date.slice(8)) < 16 ? '01' : '16')
}

/**
 * One bill for each half month that has ended, the newest first. An order is billed when it is completed; a later
 * refund is taken off the bill of its own period, so that a bill never changes once it is drawn up.
 */
export function listSettlements(shop: Shop): MerchantSettlement[] {
  const received = listShopOrders(shop.id).filter(({ completedAt }) => completedAt)
  const moments = received.flatMap(({ completedAt, refundedAt }) => [completedAt, refundedAt])
  const periods = new Set(moments.flatMap((time) => (time ? findPeriod(time) : [])))
  periods.delete(findPeriod(Date.now()))
  return [...periods]
    .sort()
    .reverse()
    .map((period) => {
      const falls = (time?: string) => time && findPeriod(time) === period
      const billed = received.filter(({ completedAt }) => falls(completedAt))
      const refunded = received.filter(({ refundedAt }) => falls(refundedAt))
      const totalRevenue = roundToCents(sumPaid(billed) - sumPaid(refunded))
      const commission = roundToCents(sumFees(shop, billed) - sumFees(shop, refunded))
      const next = findPeriod(beijingMidnight(period) + 16 * day)
      const paidAt = beijingMidnight(next) + paymentDelay
      const isPaid = paidAt <= Date.now()
      return {
        id: `JS${next.replaceAll('-', '')}${shop.id.slice(-4).toUpperCase()}`,
        status: isPaid ? 'PAID' : 'PENDING',
        periodStart: toBeijingTime(beijingMidnight(period)),
        periodEnd: toBeijingTime(beijingMidnight(next) - 1000),
        orderCount: billed.length,
        totalRevenue,
        commission,
        settlementAmount: roundToCents(totalRevenue - commission),
        paidAt: isPaid ? toBeijingTime(paidAt) : undefined,
      }
    })
}

/** What is pending is all of the merchant's share that has not been paid out, billed or not. */
export function sumRevenue(shop: Shop): MerchantRevenueSummary {
  const sales = listShopOrders(shop.id).filter(isSale)
  const [totalSales, platformShare] = [sumPaid(sales), sumFees(shop, sales)]
  const merchantShare = roundToCents(totalSales - platformShare)
  const paid = listSettlements(shop).filter(({ status }) => status === 'PAID')
  const settledAmount = roundToCents(paid.reduce((sum, bill) => sum + bill.settlementAmount, 0))
  return {
    totalSales,
    totalOrders: sales.length,
    merchantShare,
    platformShare,
    merchantShareRate: shop.shareRate,
    commissionRate: shop.shareRate,
    settledAmount,
    pendingSettlement: roundToCents(merchantShare - settledAmount),
  }
}
