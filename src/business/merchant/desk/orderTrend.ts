import { toQuery } from '@/core/server/path'
import { recordReader } from '@/core/server/recordReader'
import { toNumber } from '@/core/server/sent'

export interface MerchantMetrics {
  /** The oldest first; the last is today. */
  items?: { date: string; ordersCount?: number }[]
  summary?: { ordersCount: number; avgRating: number | null }
}

export const toMetrics = recordReader<MerchantMetrics>({ items: [{ date: '' }] })

const day = 86_400_000

const nextShanghaiDate = (date: string) => new Date(Date.parse(date) + day).toISOString().slice(0, 10)

/** The order list from the first of these days to the end of the last. */
export function workbenchOrdersLink(first: string, last: string, scope: 'today' | '7d' | 'day'): string {
  const [startDate, endDate] = [first, nextShanghaiDate(last)].map((date) => `${date}T00:00:00+08:00`)
  return `/pkg-merchant/orders/index?${toQuery({ startDate, endDate, scope })}`
}

function weekdayLabel(date: string): string {
  const weekday = '日一二三四五六'[new Date(date).getUTCDay()]
  return weekday ? `周${weekday}` : date.slice(5)
}

/** The scale ends at an even number, so that its middle is a whole one. */
export function drawOrderTrend(items: MerchantMetrics['items'] = []) {
  const values = items.map(({ ordersCount }) => toNumber(ordersCount))
  const top = 2 * Math.ceil(Math.max(...values, 1) / 2)
  const bars = items.map(({ date }, index) => ({
    date,
    label: index === items.length - 1 ? '今日' : weekdayLabel(date),
    value: values[index],
    height: Math.round((values[index] / top) * 100),
    spoken: `${date}，${values[index]}单，查看当日订单`,
  }))
  return { bars, axis: [top, top / 2, 0], sum: values.reduce((sum, value) => sum + value, 0) }
}
