import { readTime, type Time } from '@/core/format'
import type { Sent } from '@/core/server/sent'

type Prices = Sent<{ priceYuan: number; originalPriceYuan: number }>

/** For one year, and for two. */
export type CircleRenewQuote = Prices & { twoYear?: Prices | null }

export interface CircleAnnualReport {
  joinedDays: number
  posts: number
  questions: number
  liveCount: number
  likesReceived: number
  earningsRmb?: number
}

export interface RenewalPlan {
  years: number
  name: string
  desc: string
  price: number
  originalPrice: number
  isDiscounted: boolean
}

/** Until there is a quote, a year costs what joining does. */
export function listPlans(circlePrice: number, sent?: CircleRenewQuote | null): RenewalPlan[] {
  const quote = typeof sent?.priceYuan === 'number' ? sent : undefined
  function plan(years: number, name: string, desc: string, prices?: Prices | null): RenewalPlan {
    const price = prices?.priceYuan ?? years * circlePrice
    const originalPrice = prices?.originalPriceYuan ?? years * circlePrice
    return { years, name, desc, price, originalPrice, isDiscounted: price < originalPrice }
  }
  return [
    plan(1, '续费一年', '按年延续，保留灵活选择', quote),
    plan(2, '续费两年', '一次续两年，少一次到期打扰', quote?.twoYear),
  ]
}

/** A year is 365 days, counted from the old end while that is still ahead. */
export const extendExpiry = (expireAt: Time, years: number) =>
  Math.max(Date.now(), readTime(expireAt)?.ms ?? 0) + years * 365 * 86_400_000

/** 2027 年 3 月 1 日 */
export function formatExpiry(time: Time): string {
  const parts = readTime(time)
  return parts ? `${parts.year} 年 ${parts.month} 月 ${parts.day} 日` : ''
}

export const hasSomethingToTell = (report: CircleAnnualReport) =>
  report.posts + report.questions + report.liveCount + report.likesReceived > 0 ||
  report.earningsRmb !== undefined
