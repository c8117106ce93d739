import { expect, test, vi } from 'vitest'
import { type CircleRenewQuote, extendExpiry, formatExpiry, listPlans } from './renewal'

test.each<[string, unknown, number[]]>([
  ['no quote', undefined, [99, 198]],
  ['a price as text', { priceYuan: '89', twoYear: { priceYuan: 170 } }, [99, 198]],
  ['one year alone', { priceYuan: 89 }, [89, 198]],
  ['a free year', { priceYuan: 0, twoYear: { priceYuan: 80 } }, [0, 80]],
])('the plans with %s', (_, quote, prices) => {
  expect(listPlans(99, quote as CircleRenewQuote).map(({ price }) => price)).toEqual(prices)
})

test.each([
  [new Date(2027, 2, 1, 12), '2028 年 2 月 29 日'],
  [new Date(2026, 0, 1, 12), '2027 年 6 月 1 日'],
])('a year on from %s ends on %s', (expiry, end) => {
  vi.setSystemTime(new Date(2026, 5, 1, 12))
  expect(formatExpiry(extendExpiry(expiry, 1))).toBe(end)
})
