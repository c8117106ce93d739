import { SearchSunLongitude } from 'astronomy-engine'
import { afterEach, describe, expect, test, vi } from 'vitest'
import { computeFourPillars, getSolarTimeOffset, toTrueSolarClock, toTrueSolarTime } from './fourPillars'
import golden from './golden.json'
import {
  findSolarTermsAround,
  findSolarTermTime,
  formatSolarTermSpan,
  solarTermNames,
  toBeijingInstant,
} from './solarTerms'
import { fromTicks, isRealMoment, toTicks } from './wallClock'

afterEach(() => vi.unstubAllEnvs())

const pillarsAt = (moment: string, splitZiHour?: boolean) => {
  const [year, month, day, hour, minute] = moment.match(/\d+/g)!.map(Number)
  const pillars = computeFourPillars(year, month, day, hour, minute, splitZiHour)
  const names = [pillars.year, pillars.month, pillars.day, pillars.hour].map(({ gan, zhi }) => gan + zhi)
  return [...names, pillars.monthNo, pillars.effYear].join(' ')
}

const valuesOf = (subject: RegExp) => golden.values.filter(({ input }) => subject.test(input))

describe.each(['Asia/Shanghai', 'America/New_York'])('with the device in %s', (zone) => {
  test.each(valuesOf(/Beijing time/))('$input: $expected', ({ input, expected }) => {
    vi.stubEnv('TZ', zone)
    const [year, name] = input.split(' ')
    const seconds =
      (findSolarTermTime(Number(year), name) - Date.parse(`${expected.replace(' ', 'T')}+08:00`)) / 1000
    expect(Math.abs(seconds)).toBeLessThan(60)
  })

  test.each(valuesOf(/pillars/))('$input: $expected', ({ input, expected }) => {
    vi.stubEnv('TZ', zone)
    expect(pillarsAt(input)).toContain(expected)
  })

  test('the terms around a local date, read as Beijing time', () => {
    vi.stubEnv('TZ', zone)
    expect(formatSolarTermSpan(new Date(2025, 5, 30, 12))).toBe('夏至2025.06.21 10:42 ~ 小暑2025.07.07 04:05')
    expect(formatSolarTermSpan({ year: 2025, month: 1, day: 1, hour: 0, minute: 0 })).toBe(
      '冬至2024.12.21 17:20 ~ 小寒2025.01.05 10:32',
    )
  })
})

test.each([
  ['2024-02-04 16:00', '癸卯 乙丑 戊戌 庚申 12 2023'],
  ['2024-02-04 17:00', '甲辰 丙寅 戊戌 辛酉 1 2024'],
  ['2025-01-03 08:00', '甲辰 丙子 壬申 甲辰 11 2024'],
  ['2025-01-10 08:00', '甲辰 丁丑 己卯 戊辰 12 2024'],
  ['2025-12-31 22:59', '乙巳 戊子 甲戌 乙亥 11 2025'],
])('%s: %s', (moment, pillars) => expect(pillarsAt(moment)).toBe(pillars))

test('the late zi hour keeps its day only when asked, and its stem never', () => {
  expect(pillarsAt('2000-01-01 23:30')).toContain('己未 甲子')
  expect(pillarsAt('2000-01-01 23:30', true)).toContain('戊午 甲子')
})

test('from 1900 to 2100 a term begins within a minute of what an ephemeris says', () => {
  for (let year = 1900; year <= 2100; year += 10)
    for (const [i, name] of solarTermNames.entries()) {
      const instant = findSolarTermTime(year, name)
      const expected = SearchSunLongitude((285 + 15 * i) % 360, new Date(instant - 86_400_000), 2)!
      expect(Math.abs(instant - expected.date.getTime()), `${year} ${name}`).toBeLessThan(60_000)
    }
})

test('24 terms follow each other by 14 to 16 days, and a term has begun at its own instant', () => {
  const instants = [1900, 1901, 2099, 2100].map((year) =>
    solarTermNames.map((name) => findSolarTermTime(year, name)),
  )
  for (const [first, second] of [instants.slice(0, 2), instants.slice(2)]) {
    const all = [...first, ...second]
    const gaps = all.slice(1).map((instant, i) => (instant - all[i]) / 86_400_000)
    expect(Math.min(...gaps)).toBeGreaterThan(14)
    expect(Math.max(...gaps)).toBeLessThan(16)
  }
  const moment = fromTicks(Math.ceil(findSolarTermTime(2025, '小暑') / 1000) * 1000 + 8 * 3_600_000)
  expect(findSolarTermsAround(moment).prev.name).toBe('小暑')
  expect(findSolarTermsAround({ ...moment, second: moment.second! - 1 }).next.name).toBe('小暑')
})

test('true solar time: four minutes a degree and the equation of time', () => {
  const spring = { year: 2025, month: 3, day: 22, hour: 12, minute: 0 }
  expect(getSolarTimeOffset(spring, 116.4)).toBeCloseTo(-21.93, 10)
  expect(toTrueSolarClock({ ...spring, hour: 0 }, 116.4)).toMatchObject({ day: 21, hour: 23, minute: 38 })
  const date = new Date(2025, 2, 22, 12)
  expect(toTrueSolarTime(date, 116.4).getTime() - date.getTime()).toBe(-21.93 * 60_000)
})

test('a wall clock knows the days of the calendar', () => {
  const moment = { year: 2024, month: 2, day: 29, hour: 0, minute: 0 }
  expect(isRealMoment(moment)).toBe(true)
  expect(isRealMoment({ ...moment, year: 2023 })).toBe(false)
  expect(isRealMoment({ ...moment, hour: 24 })).toBe(false)
  expect(isRealMoment({ ...moment, minute: Number.NaN })).toBe(false)
  expect(fromTicks(toTicks({ ...moment, year: 50 }))).toMatchObject({ year: 50, month: 3, day: 1 })
  expect(toBeijingInstant(1970, 1, 1, 8, 0)).toBe(0)
})
