import { expect, test } from 'vitest'
import {
  computeDayStar,
  computeHourStar,
  computeYearStar,
  flyStars,
  getMonthStar,
  getPeriodOfYear,
  twentyFourMountains,
  wrapNine,
} from './flyingStars'
import { computeHouseChart, layDragonStars } from './houseChart'

test('stars wrap at nine, fly both ways and change with the period', () => {
  expect([0, -1, 10, 61].map(wrapNine)).toEqual([9, 8, 1, 7])
  expect(flyStars(8, true).slice(1)).toEqual([4, 5, 6, 7, 8, 9, 1, 2, 3])
  expect(flyStars(8, false).slice(1)).toEqual([3, 2, 1, 9, 8, 7, 6, 5, 4])
  const periods = [1863, 1864, 1883, 1884, 2023, 2024, 2043, 2044].map(getPeriodOfYear)
  expect(periods).toEqual([9, 1, 1, 2, 8, 9, 9, 1])
})

test('the stars of a date', () => {
  expect([3, 4, 5].map((day) => computeYearStar(2024, 2, day))).toEqual([4, 4, 3]) // 立春 is in the afternoon
  const months = [
    [2024, 12, 15],
    [2025, 1, 3],
    [2025, 1, 15],
    [2025, 2, 1],
    [2025, 2, 10],
  ]
  expect(months.map(([year, month, day]) => getMonthStar(year, month, day))).toEqual([4, 4, 3, 3, 2])
  const days = [
    [2024, 1, 1],
    [2024, 6, 21],
    [2024, 6, 22],
  ]
  expect(days.map(([year, month, day]) => computeDayStar(year, month, day))).toEqual([7, 2, 1])
  expect([0, 1, 13, 23].map((hour) => computeHourStar(2024, 1, 1, hour))).toEqual([1, 2, 8, 1])
  expect(computeHourStar(2024, 7, 1, 12)).toBe(6)
})

const chartOf = (house: string, period: number, substitutes = false) =>
  computeHouseChart(period, twentyFourMountains.indexOf(house[0]), substitutes)

test('the house 子山午向 of period 8', () => {
  const chart = chartOf('子山午向', 8)
  expect(chart).toMatchObject({ sitting: '子', facing: '午', geju: '双星会向', gejuGood: true })
  expect(chart.yunPan.slice(1)).toEqual([4, 5, 6, 7, 8, 9, 1, 2, 3])
  expect(chart.shanPan.slice(1)).toEqual([9, 1, 2, 3, 4, 5, 6, 7, 8])
  expect(chart.xiangPan.slice(1)).toEqual([7, 6, 5, 4, 3, 2, 1, 9, 8])
})

test.each([
  ['旺山旺向', '丑未巽巳乾亥'],
  ['上山下水', '艮寅坤申辰戌'],
  ['双星会向', '子癸卯乙丙庚'],
  ['双星会坐', '午丁酉辛壬甲'],
])('in period 8 these houses are %s: %s', (pattern, mountains) => {
  const found = twentyFourMountains.filter((mountain) => chartOf(mountain, 8).geju === pattern)
  expect(found.sort()).toEqual([...mountains].sort())
})

test('substitutes change the centres, and the water mouth leads the dragons', () => {
  expect(chartOf('辰', 8, true)).toMatchObject({
    shanCenter: 9,
    shanForward: true,
    xiangCenter: 7,
    xiangForward: true,
    geju: '旺山旺向',
  })
  expect(layDragonStars(1)).toEqual(layDragonStars(0))
  expect([layDragonStars(0)[0], layDragonStars(0)[1], layDragonStars(0)[11]]).toEqual([
    '破军',
    '右弼',
    '左辅',
  ])
  expect([layDragonStars(23)[11], layDragonStars(23)[0]]).toEqual(['破军', '右弼'])
})
