import { expect, test } from 'vitest'
import { castWuyunliuqi } from './castWuyunliuqi'

const cast = (year: number, now = 0) => castWuyunliuqi({ year, now })

test.each([
  [1984, '甲子', '土太过敦阜', '少阴君火', '阳明燥金', ''],
  [1988, '戊辰', '火平气升明', '太阳寒水', '太阴湿土', ''], // excess, restrained by cold water
  [2000, '庚辰', '金太过坚成', '太阳寒水', '太阴湿土', ''],
  [2018, '戊戌', '火平气升明', '太阳寒水', '太阴湿土', ''],
  [2020, '庚子', '金平气审平', '少阴君火', '阳明燥金', '同天符'],
  [2005, '乙酉', '金平气审平', '阳明燥金', '少阴君火', '太一天符'],
  [2013, '癸巳', '火平气升明', '厥阴风木', '少阳相火', '同岁会'], // want, helped by the fire of 巳
  [2031, '辛亥', '水平气静顺', '厥阴风木', '少阳相火', ''],
  [2026, '丙午', '水太过流衍', '少阴君火', '阳明燥金', ''],
])('the year %i, %s', (year, ganzhi, movement, sitian, zaiquan, combinations) => {
  const { suiyun, ...chart } = cast(year)
  expect(chart).toMatchObject({ ganzhi, sitian: { name: sitian }, zaiquan: { name: zaiquan } })
  expect(suiyun.info.element + suiyun.stateLabel + suiyun.stateName).toBe(movement)
  expect(chart.combinations.map(({ name }) => name).join()).toBe(combinations)
})

test('sixty years hold as many meetings as 素问 counts', () => {
  const counts: Record<string, number> = {}
  for (let year = 1984; year < 2044; year++)
    for (const { name } of cast(year).combinations) counts[name] = (counts[name] ?? 0) + 1
  // 天符 are twelve and 岁会 eight, with the four that are both.
  expect(counts).toEqual({ 天符: 8, 岁会: 4, 太一天符: 4, 同天符: 6, 同岁会: 6 })
})

test('six steps share out the year, and one of them is now', () => {
  const { steps, sitian, zaiquan } = cast(2026, Date.parse('2026-05-21T09:00+08:00')) // 小满 is at 08:36
  expect(steps.map(({ guest }) => guest.qi)).toEqual(['寒', '风', '君火', '湿', '相火', '燥'])
  expect(steps.map(({ host }) => host.qi)).toEqual(['风', '君火', '相火', '湿', '燥', '寒'])
  expect([steps[2].guest.name, steps[5].guest.name]).toEqual([sitian.name, zaiquan.name])
  expect(steps.map(({ relation }) => relation[0]).join('')).toBe('fffsff')
  expect(steps.filter(({ isCurrent }) => isCurrent)).toMatchObject([
    { step: 3, label: '三之气', dateRange: '5月21日（小满）至 7月23日（大暑）' },
  ])

  const newYear = Date.parse('2026-01-05T12:00+08:00')
  expect(cast(2026, newYear).steps.some(({ isCurrent }) => isCurrent)).toBe(false)
  expect(cast(2025, newYear).steps[5].isCurrent).toBe(true)
  expect(() => cast(2101)).toThrow(/^参数/)
})
