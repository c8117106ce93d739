import { expect, test } from 'vitest'
import { branchAt, earthlyBranches } from '@/charts/calendar/stemsBranches'
import { castQizheng } from './castQizheng'
import { findLongitude, findMansions, turn } from './sky'

const beijing = { longitude: 116.4, latitude: 39.9 }
const birth = { year: 1992, month: 8, day: 16, hour: 10, minute: 30, gender: '男', ...beijing }

test('the bodies stand where the almanacs of J2000 have them', () => {
  const noon = Date.UTC(2000, 0, 1, 12)
  const almanac = {
    太阳: 280.37,
    太阴: 223.32,
    木星: 25.25,
    火星: 327.96,
    土星: 40.4,
    金星: 241.57,
    水星: 271.89,
  }
  for (const [name, longitude] of Object.entries(almanac))
    expect(findLongitude(name, noon)).toBeCloseTo(longitude, 1)
  expect(findMansions(noon)[0]).toMatchObject({ name: '角', start: 203.841 }) // Spica
})

test.each([
  ['紫气', '2026-05-17T12:00+08:00', 168.5],
  ['紫气', '1743-12-22T12:00+08:00', 137.8],
  ['计都', '2000-01-01T12:00Z', 125],
  ['罗睺', '2000-01-01T12:00Z', 305],
])('%s stands on %s at %d°', (name, time, longitude) => {
  expect(findLongitude(name, Date.parse(time))).toBeCloseTo(longitude, 0)
})

test('in the eclipse of July 2009 Sun and Moon meet at 罗睺, the south node', () => {
  const { bodies, aspects, meta } = castQizheng({
    ...birth,
    year: 2009,
    month: 7,
    day: 22,
    hour: 10,
    minute: 33,
  })
  const [sun, moon, node] = ['太阳', '太阴', '罗睺'].map(
    (name) => bodies.find((body) => body.name === name)!.lon,
  )
  expect(Math.abs(turn(sun, moon))).toBeLessThan(0.1)
  expect(Math.abs(turn(sun, node))).toBeLessThan(2)
  expect(aspects).toContainEqual(expect.objectContaining({ a: '太阳', b: '太阴', kind: '会合' }))
  expect(meta).toMatchObject({ dayNight: '昼生', sunrise: '05:04', sunset: '19:37' })
})

test('a chart that was reckoned by hand', () => {
  const chart = castQizheng(birth)
  // The Sun at 143.5° in 午, two hours past 卯: 60° on lies 辰.
  expect(chart.ming).toMatchObject({ zhi: '辰', mansion: '轸', ci: '寿星', lord: '金星' })
  expect(chart.ming.palaceDeg).toBeCloseTo(23.48, 1)
  // 轸 is ruled by water: metal generates it, earth controls it.
  expect(chart.enYongChouNan).toMatchObject({ en: '金', yong: '木', chou: '火', nan: '土', gongEn: '土' })
  expect(chart.huayaoTable.slice(0, 2)).toEqual([
    { star: '计都', yao: '天禄', shishen: '比肩' }, // 壬计癸罗睺
    { star: '罗睺', yao: '天暗', shishen: '劫财' },
  ])
  expect(chart.bodies.find(({ name }) => name === '土星')).toMatchObject({
    palaceZhi: '子',
    motion: '逆',
    dignity: '庙',
    role: '难',
  })
  expect(chart.tongxian).toEqual({ years: 13, months: 10, days: 28, endDate: '2006年7月14日' })
  expect(chart.daxian[0]).toMatchObject({ palaceZhi: '巳', house: '相貌', startYear: 2006, endYear: 2015 })
})

test('at any moment palaces, houses and periods are complete and join', () => {
  for (let i = 0; i < 100; i++) {
    const moment = { year: 1900 + 2 * i, month: 1 + (i % 12), day: 1 + (i % 28), hour: (7 * i) % 24 }
    const { palaces, daxian, bodies, ming } = castQizheng({ ...birth, ...moment })
    expect(new Set(palaces.map(({ house }) => house)).size).toBe(12)
    expect(palaces.find(({ house }) => house === '命宫')!.zhi).toBe(ming.zhi)
    for (const { palaceZhi, lon } of bodies) {
      const { lonStart } = palaces.find(({ zhi }) => zhi === palaceZhi)!
      expect(lon >= lonStart && lon < lonStart + 30).toBe(true)
    }
    for (const [k, period] of daxian.slice(1).entries()) {
      expect(period.startYear).toBe(daxian[k].endYear + 1)
      expect(period.palaceZhi).toBe(branchAt(earthlyBranches.indexOf(daxian[k].palaceZhi) + 1))
    }
  }
})

test('a chart needs a place', () => {
  for (const place of [{ longitude: undefined }, { latitude: '39.9' }, { longitude: 181 }])
    expect(() => castQizheng({ ...birth, ...place })).toThrow(/^参数/)
})
