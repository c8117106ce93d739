import { expect, test } from 'vitest'
import { lunarToSolarBirthTime, toSolarBirthTime } from './birthTime'

test('a lunar birth becomes a solar one, if there is such a day', () => {
  const birth = { year: 2025, month: 6, day: 1, hour: 8, minute: 5 }
  expect(lunarToSolarBirthTime({ ...birth, isLunar: true })).toEqual({ ...birth, day: 25 })
  expect(lunarToSolarBirthTime({ ...birth, isLunar: true, isLeapMonth: true })).toEqual({
    ...birth,
    month: 7,
    day: 25,
  })
  expect(lunarToSolarBirthTime({ ...birth, isLunar: false })).toEqual(birth)
  expect(() => lunarToSolarBirthTime({ ...birth, month: 13, isLunar: true })).toThrow(
    '农历日期无效，请重新选择',
  )
  expect(toSolarBirthTime({ ...birth, day: 31, isLunar: true })).toEqual({
    date: { ...birth, day: 31 },
    ok: false,
  })
})
