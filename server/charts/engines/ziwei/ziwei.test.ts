import { expect, test } from 'vitest'
import { branchAt } from '@/charts/calendar/stemsBranches'
import { castZiwei } from './castZiwei'
import { brightnessAt, placeMajors } from './stars'

const birth = { y: 1990, m: 1, d: 1, hour: 12, gender: '女' } // 己巳年腊月初五 午时

// The first days of the table for each bureau.
test.each([
  [2, '丑寅寅卯卯辰辰巳巳午'],
  [3, '辰丑寅巳寅卯午卯辰未'],
  [4, '亥辰丑寅子巳寅卯丑午'],
  [5, '午亥辰丑寅未子巳寅卯'],
  [6, '酉午亥辰丑寅戌未子巳'],
])('where 紫微 stands in bureau %i', (bureau, places) => {
  const days = [...places].map((_, i) => branchAt(placeMajors(i + 1, bureau).紫微))
  expect(days.join('')).toBe(places)
})

test.each([
  ['太阴', '旺'],
  ['太阳', '平'],
  ['七杀', '旺'],
])('in 酉 %s is %s', (star, brightness) => {
  expect(brightnessAt(star, 9)).toBe(brightness)
})

test('a chart that was cast by hand', () => {
  const { chart } = castZiwei({ ...birth, nowYear: 2026 })
  expect(chart).toMatchObject({
    clientName: '未知',
    lunarBirth: '己巳年腊月初五 午时',
    wuxingJu: '土五局', // 辛未 is 路旁土
    mingzhu: '武曲',
    shenzhu: '天机',
  })
  const life = chart.palaces.findIndex(({ name }) => name === '命宫')
  expect(life).toBe(5) // 未: from 寅 twelve on, seven back
  expect(chart.palaces[life]).toMatchObject({
    ganzhi: '辛未',
    majors: [{ name: '天梁', bright: '旺', hua: '科' }],
    minors: ['擎羊'],
    isShen: true,
    daxian: '5-14',
    feihua: [
      { hua: '禄', star: '巨门', target: 3 },
      { hua: '权', star: '太阳', target: 9 },
      { hua: '科', star: '文曲', target: 8 },
      { hua: '忌', star: '文昌', target: 2 },
    ],
  })
  expect(chart.palaces[0].majors.map(({ name }) => name)).toEqual(['紫微', '天府'])
  // At 37 years she is in the fourth period; a yin woman's periods go forwards.
  expect(chart.palaces.filter(({ currentDaxian }) => currentDaxian)).toMatchObject([{ daxian: '35-44' }])
  expect(chart.palaces.filter(({ liunian }) => liunian)).toMatchObject([{ ganzhi: '庚午' }])
})

test('at any moment each star stands once and each palace has its own name and period', () => {
  for (let i = 0; i < 400; i++) {
    const moment = { y: 1900 + (i % 201), m: 1 + (i % 12), d: 1 + (i % 28), hour: i % 24 }
    const { palaces } = castZiwei({ ...moment, gender: i % 3 ? '男' : '女', nowYear: 2026 }).chart
    const majors = palaces.flatMap((palace) => palace.majors.map(({ name }) => name))
    const minors = palaces.flatMap((palace) => palace.minors)
    expect([majors.length, new Set(majors).size, minors.length]).toEqual([14, 14, 14])
    for (const field of ['name', 'daxian', 'boshi', 'changsheng', 'xiaoxian'] as const)
      expect(new Set(palaces.map((palace) => palace[field])).size).toBe(12)
    expect(palaces.filter(({ isShen }) => isShen)).toHaveLength(1)
    expect(palaces.flatMap((palace) => palace.majors.filter(({ hua }) => hua)).length).toBeGreaterThan(1)
    for (const { feihua } of palaces)
      for (const { star, target } of feihua!)
        expect([...palaces[target].majors.map(({ name }) => name), ...palaces[target].minors]).toContain(star)
  }
})

test('the day begins at 23:00, and a leap month is halved', () => {
  const lunarBirthOf = (body: object) => castZiwei({ ...birth, ...body }).chart.lunarBirth
  expect(lunarBirthOf({ hour: 22 })).toBe('己巳年腊月初五 亥时')
  expect(lunarBirthOf({ hour: 23 })).toBe('己巳年腊月初六 子时')
  expect(lunarBirthOf({ d: 2, hour: 0 })).toBe('己巳年腊月初六 子时')

  const lifeOf = (m: number, d: number) =>
    castZiwei({ y: 2025, m, d, hour: 0 }).chart.palaces.findIndex(({ name }) => name === '命宫')
  expect([lifeOf(7, 24), lifeOf(8, 8), lifeOf(8, 9), lifeOf(8, 23)]).toEqual([5, 5, 6, 6]) // 六月三十, 闰六月十五, 十六, 七月初一
  expect(() => castZiwei({ ...birth, m: 13 })).toThrow(/^参数/)
})
