import { beijingMidnight, toBeijingDate, toBeijingTime } from '@server/base/beijingTime'
import type { Shop } from '@server/business/merchant/office/shops'
import { listShopOrders } from '@server/business/merchant/orders/shopOrders'
import { averageRating, listShopReviews } from '@server/business/merchant/reviews/shopReviews'
import { isDispute } from '@server/orders/afterSales/afterSale'
import { listAfterSalesOf } from '@server/orders/afterSales/afterSales'
import type { CreditFactor, MerchantCredit } from '@/business/merchant/desk/credit'

const day = 86_400_000
const week = 7 * day
const weeksShown = 4

/** What a new shop has, and a factor of which nothing is known. */
const neutralScore = 80

function weigh(weight: number, merit: number | null): CreditFactor {
  const share = merit === null ? neutralScore / 100 : Math.min(1, Math.max(0, merit))
  return { weight, score: Math.round(weight * share), neutral: merit === null }
}

/** Judges the thirty days before a moment. */
function assess(shop: Shop, until: number) {
  const falls = (time?: string) => time && Date.parse(time) < until && Date.parse(time) >= until - 30 * day
  const all = listShopOrders(shop.id)
  const paid = all.filter(({ paidAt }) => falls(paidAt)).length
  const shipped = all.filter(({ shippedAt }) => falls(shippedAt))
  const inTime = shipped.filter(
    ({ paidAt = '', shippedAt = '' }) => Date.parse(shippedAt) - Date.parse(paidAt) <= 2 * day,
  )
  const refunds = all.filter(({ refundedAt }) => falls(refundedAt)).length
  const disputes = listAfterSalesOf(shop.id).filter((sale) => isDispute(sale) && falls(sale.createdAt)).length
  const stars = averageRating(listShopReviews(shop.id).filter(({ createdAt }) => falls(createdAt)))
  const factors = {
    ship: weigh(25, shipped.length ? inTime.length / shipped.length : null),
    refundReturn: weigh(20, paid ? 1 - (3 * refunds) / paid : null),
    rating: weigh(25, stars && stars / 5),
    complaint: weigh(15, paid ? 1 - (10 * disputes) / paid : null),
    qc: weigh(10, null),
    tenure: weigh(5, (until - Date.parse(shop.openedAt)) / (365 * day)),
  }
  return { factors, score: Object.values(factors).reduce((sum, { score }) => sum + score, 0) }
}

/** A shop is assessed as each Monday begins, once it has been open for the whole week. */
export function assessCredit(shop: Shop): MerchantCredit {
  const today = toBeijingDate()
  const monday = beijingMidnight(today) - ((new Date(today).getUTCDay() + 6) % 7) * day
  const isAssessed = (until: number) => until - week >= Date.parse(shop.openedAt)
  const logs = Array.from({ length: weeksShown }, (_, index) => monday - index * week)
    .filter(isAssessed)
    .map((until) => {
      const { factors, score: newScore } = assess(shop, until)
      const oldScore = isAssessed(until - week) ? assess(shop, until - week).score : neutralScore
      const weekKey = toBeijingDate(until - week)
      return {
        id: weekKey,
        createdAt: toBeijingTime(until),
        oldScore,
        newScore,
        factors: { weekKey, factors },
      }
    })
  const creditScore = logs[0]?.newScore ?? neutralScore
  return {
    creditScore,
    creditGrade: 'ABCD'[[90, 75, 60, 0].findIndex((least) => creditScore >= least)],
    logs,
  }
}
