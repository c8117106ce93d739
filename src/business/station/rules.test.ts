import { expect, test, vi } from 'vitest'
import { textOnTheme } from '@/business/partners/themeColor'
import { contrastOf } from '@/ui/contrast'
import { getChartAccountLink } from './chartAccountApi'
import { customerSegment, describeBinding, type StationCustomer } from './customer'
import { formatCommissionRate } from './earning'

const daysAgo = (days: number) => new Date(Date.now() - days * 86_400_000).toISOString()

test.each([
  [{ totalSpent: 800, lastActiveAt: daysAgo(40.5) }, '沉寂', '已归属 · 40天未活跃'],
  [{ totalSpent: 0, lastActiveAt: '' }, '沉寂', '已归属'],
  [{ totalSpent: 500, lastActiveAt: daysAgo(1), boundAt: daysAgo(10) }, '高价值', undefined],
  [{ totalSpent: 100, lastActiveAt: daysAgo(1), boundAt: daysAgo(10) }, '新客', undefined],
  [
    { totalSpent: 100, lastActiveAt: daysAgo(1), boundAt: '2024-03-05T08:00:00Z' },
    undefined,
    '归属 2024-03-05',
  ],
])('customer %#', (fields, label, line) => {
  const customer = { boundAt: '', ...fields } as StationCustomer
  expect(customerSegment(customer)?.label).toBe(label)
  if (line) expect(describeBinding(customer)).toBe(line)
})

test.each(['#FAF3E0', '#FFFFFF', '#C41E3A', '#000000', '#0EA5E9'])(
  'a station of the colour %s can be read',
  (color) => {
    expect(contrastOf(textOnTheme(color), color)).toBeGreaterThan(4.5)
  },
)

test('a rate has a decimal only where it needs one', () => {
  expect([0.2, 0.075, 0.07].map(formatCommissionRate)).toEqual(['20%', '7.5%', '7%'])
})

test.each([
  ['PENDING_AUTHORIZATION', 'https://example.com/a', 'https://example.com/a'],
  ['PENDING_AUTHORIZATION', 'javascript:alert(1)//https://', ''],
  ['SYNCED', 'https://example.com/a', ''],
])('the chart account in state %s with %s', async (state, authorizationUrl, opened) => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 200, data: { state, authorizationUrl } }))
  expect((await getChartAccountLink()).authorizationUrl).toBe(opened)
})
