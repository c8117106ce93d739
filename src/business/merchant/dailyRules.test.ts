import { afterEach, expect, test, vi } from 'vitest'
import { shanghaiDate } from '@/core/format'
import { buildAfterSaleCaseSteps, findStage } from './afterSales/stages'
import { formatRelativeDay } from './customers/customer'
import { drawOrderTrend, workbenchOrdersLink } from './desk/orderTrend'
import { formatCompactMoney, readSample, suggestSteps } from './figures/orderSample'
import { formatFeeRate } from './revenue/revenue'
import { summarizeReviews } from './reviews/review'

afterEach(() => void vi.useRealTimers())

test.each([
  [{ merchantShareRate: 85 }, '15%'],
  [{ merchantShareRate: 0.875, commissionRate: 0.5 }, '12.5%'],
  [{ merchantShareRate: '', commissionRate: 0.9 }, '10%'],
  [{ merchantShareRate: null, commissionRate: '' }, '15%'],
  [{ merchantShareRate: 0 }, '100%'],
  [{ merchantShareRate: 150 }, '0%'],
])('the fee of %o is %s', (summary, fee) => {
  expect(formatFeeRate(summary)).toBe(fee)
})

test.each([
  [' RETURN', 'APPROVED', '{"returnAddress":"屯溪老街"}', 'returning', 1],
  ['return', 'APPROVED', '{"logisticsNo":"SF01"}', 'inspection', 2],
  ['return', 'APPROVED', '退货运单 SF01', 'inspection', 2],
  ['return', 'PROCESSING', '', 'decision', 3],
  ['refund', 'COMPLETED', '', 'closed', 3],
  ['exchange', 'REJECTED', '', 'closed', 1],
  ['exchange', 'APPROVED', '', undefined, 2],
])('a case %s %s %s stands in %s at step %i', (type, status, logistics, stage, step) => {
  const sale = { id: '1', type, status, logistics, createdAt: '' }
  expect([findStage(sale), buildAfterSaleCaseSteps(sale).current]).toEqual([stage, step])
})

test("today's orders are those of Beijing's day", () => {
  vi.setSystemTime('2025-02-27T17:00:00Z')
  const link = workbenchOrdersLink(shanghaiDate(0), shanghaiDate(0), 'today')
  expect(decodeURIComponent(link)).toContain(
    'startDate=2025-02-28T00:00:00+08:00&endDate=2025-03-01T00:00:00+08:00',
  )
})

test('the order trend has an even scale', () => {
  const { bars, axis } = drawOrderTrend(
    [1, 3, 0].map((ordersCount, day) => ({ date: `2025-03-0${day + 1}`, ordersCount })),
  )
  expect([axis, bars.map(({ label, height }) => label + height)]).toEqual([
    [4, 2, 0],
    ['周六25', '周日75', '今日0'],
  ])
})

test('only what is paid for and kept counts as turnover, on the day of its payment', () => {
  vi.setSystemTime(new Date(2025, 2, 7, 12))
  const order = (status: string, payAmount: number, day: number) => ({
    id: '1',
    status,
    payAmount,
    amount: 1,
    createdAt: '2025-03-01T09:00:00+08:00',
    paidAt: `2025-03-0${day}T09:00:00+08:00`,
  })
  const { turnover, bars, rows } = readSample([
    order('PAID', 10, 6),
    order('COMPLETED', 1000, 7),
    order('REFUNDED', 99, 5),
    order('PENDING', 5, 5),
  ])
  expect(turnover).toBe(1010)
  expect(bars.slice(-3).map(({ label, text, height }) => [label, text, height])).toEqual([
    ['3/5', '—', 3],
    ['3/6', '10', 8],
    ['今天', '1,000', 100],
  ])
  expect(rows.map(({ width }) => width)).toEqual([25, 0, 25, 25, 0])
  expect([12_345.678, 20_000].map(formatCompactMoney)).toEqual(['1.23万', '2万'])
})

test.each([
  [0, ['revenue', 'inventory']],
  [1, ['batch-ship', 'reviews', 'products']],
])('with %i of everything waiting, the next steps are %o', (count, pages) => {
  const steps = suggestSteps({ unshipped: count, pendingReviews: count, draftProducts: count })
  expect(steps.map(({ link }) => link.replace('/merchant/', ''))).toEqual(pages)
})

test('reviews fall into three bands', () => {
  const { average, bands } = summarizeReviews([5, 4, 3, 1].map((rating) => ({ rating })))
  expect([average, ...bands.map(({ percent }) => percent)]).toEqual([3.25, 50, 25, 25])
})

test.each([
  ['2025-04-01 09:00', '今天'],
  ['2025-03-30 23:00', '昨天'],
  ['2025-03-25 09:00', '6天前'],
  ['2025-03-02 09:00', '4周前'],
  ['2025-03-01 09:00', '2025-03-01'],
  ['', '—'],
])('an order of %s was %s', (time, text) => {
  vi.setSystemTime(new Date(2025, 2, 31, 1))
  expect(formatRelativeDay(time)).toBe(text)
})
