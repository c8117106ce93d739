import { monthStartTerms } from '@/charts/calendar/fourPillars'
import { findSolarTermTime, toBeijingClock, toBeijingInstant } from '@/charts/calendar/solarTerms'
import { modulo } from '@/charts/calendar/stemsBranches'
import { toDayNumber } from '@/charts/calendar/wallClock'

/** Clockwise from 壬, 15 degrees each; 子 is due north. A mountain is passed by its index here. */
export const twentyFourMountains = [...'壬子癸丑艮寅甲卯乙辰巽巳丙午丁未坤申庚酉辛戌乾亥']

export const oppositeMountain = (mountain: number) => (mountain + 12) % 24

/** "子山午向" */
export const sittingFacingLabel = (mountain: number) =>
  `${twentyFourMountains[mountain]}山${twentyFourMountains[oppositeMountain(mountain)]}向`

export const houseNames = twentyFourMountains.map((_, mountain) => sittingFacingLabel(mountain))

/** The star numbers 1 to 9 as the charts write them. */
export const chineseNumerals = ['', ...'一二三四五六七八九']

/** The stars by palace, 1 to 9; entry 0 is no palace. */
export type StarPlate = number[]

export const wrapNine = (number: number) => modulo(number - 1, 9) + 1

/** From the centre the stars go to the palaces 6, 7, 8, 9, 1, 2, 3 and 4. */
export const flyStars = (centre: number, forward: boolean): StarPlate =>
  Array.from({ length: 10 }, (_, palace) => {
    const steps = modulo(palace - 5, 9)
    return palace && wrapNine(centre + (forward ? steps : -steps))
  })

/** 元运: twenty years each, the first of them from 1864. */
export const getPeriodOfYear = (year: number) => Math.floor(modulo(year - 1864, 180) / 20) + 1

// The stars of year, month and day change at the first noon after the term.
const noonOf = (year: number, month: number, day: number) => toBeijingInstant(year, month, day, 12, 0)

const findSolarYear = (year: number, month: number, day: number) =>
  noonOf(year, month, day) < findSolarTermTime(year, '立春') ? year - 1 : year

export const computeYearStar = (year: number, month: number, day: number) =>
  wrapNine(11 - (findSolarYear(year, month, day) % 9))

export function getMonthStar(year: number, month: number, day: number): number {
  const branch = modulo(findSolarYear(year, month, day) - 4, 12)
  return wrapNine([8, 5, 2][branch % 3] - findMonthNumber(year, month, day) + 1)
}

/** 1 from 立春 on; before 小寒 it is still the eleventh month of the year before. */
function findMonthNumber(year: number, month: number, day: number): number {
  const noon = noonOf(year, month, day)
  const hasBegun = (term: string) => noon >= findSolarTermTime(year, term)
  const begun = monthStartTerms.slice(0, 11).findLastIndex(hasBegun)
  if (begun >= 0) return begun + 1
  return hasBegun('小寒') ? 12 : 11
}

/** Counted from the 甲子 day at or before the last solstice: upwards from 1 in the yang half, downwards from 9. */
export function computeDayStar(year: number, month: number, day: number): number {
  const noon = noonOf(year, month, day)
  const solstices = [findSolarTermTime(year, '冬至'), findSolarTermTime(year, '夏至')]
  const last = solstices.find((solstice) => noon >= solstice) ?? findSolarTermTime(year - 1, '冬至')
  const solsticeDay = toDayNumber(toBeijingClock(last))
  const firstDay = solsticeDay - modulo(solsticeDay + 17, 60)
  const steps = toDayNumber({ year, month, day }) - firstDay
  return last === solstices[1] ? wrapNine(9 - steps) : wrapNine(1 + steps)
}

/** From the winter solstice to that of summer. */
export function isYangDunPeriod(year: number, month: number, day: number): boolean {
  const noon = noonOf(year, month, day)
  return noon >= findSolarTermTime(year, '冬至') || noon < findSolarTermTime(year, '夏至')
}

/** The day's own date counts also from 23:00 on. */
export function computeHourStar(year: number, month: number, day: number, hour: number): number {
  const branch = modulo(toDayNumber({ year, month, day }) + 17, 12)
  const steps = Math.floor(((hour + 1) % 24) / 2)
  return isYangDunPeriod(year, month, day)
    ? wrapNine([1, 4, 7][branch % 3] + steps)
    : wrapNine([9, 6, 3][branch % 3] - steps)
}
