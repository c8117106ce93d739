import { expect, test } from 'vitest'
import type { QizhengChart } from '@/charts/qizheng/qizhengChart'
import { locatePeriods, spreadLabels } from './layout'

test.each([
  { longitudes: [104, 100, 102, 200], labels: [116, 100, 108, 200] },
  { longitudes: [355, 358], labels: [355, 3] },
  { longitudes: [2, 355, 358, 180], labels: [11, 355, 3, 180] },
])('labels of $longitudes keep apart', ({ longitudes, labels }) => {
  expect(spreadLabels(longitudes, 8)).toEqual(labels)
})

test.each([
  { order: '戌酉', start: 0, third: 10 },
  { order: '亥戌', start: 330, third: 340 },
  { order: '戌亥', start: 30, third: 20 },
  { order: '酉', start: 30, third: 40 },
])('periods through $order begin at $start°', ({ order, start, third }) => {
  const chart = {
    palaces: Object.entries({ 戌: 0, 酉: 30, 亥: 330 }).map(([zhi, lonStart]) => ({ zhi, lonStart })),
    daxian: [...order].map((palaceZhi) => ({ palaceZhi })),
  } as QizhengChart
  const locate = locatePeriods(chart)
  expect(locate(chart.daxian[0], 0)).toBe(start)
  expect(locate(chart.daxian[0], 1 / 3)).toBeCloseTo(third)
})
