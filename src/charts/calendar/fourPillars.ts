import { findSolarTermTime, toBeijingInstant } from './solarTerms'
import {
  earthlyBranches,
  getNayin,
  getVoidBranches,
  heavenlyStems,
  modulo,
  pairAt,
  type StemBranch,
} from './stemsBranches'
import { addMinutes, toDayNumber, toWallClock, type WallClock } from './wallClock'

/** The terms that open the months of the stems and branches, the 寅 month first. */
export const monthStartTerms = [
  ...['立春', '惊蛰', '清明', '立夏', '芒种', '小暑'],
  ...['立秋', '白露', '寒露', '立冬', '大雪', '小寒'],
]

export interface PillarInfo extends StemBranch {
  nayin: string
  /** The two void branches of the pair's decade. */
  kong: [string, string]
}

export interface FourPillars {
  year: PillarInfo
  month: PillarInfo
  day: PillarInfo
  hour: PillarInfo
  /** The year whose pillar applies: it begins with 立春. */
  effYear: number
  /** 1 for the 寅 month, 12 for the 丑 month. */
  monthNo: number
}

/** The day number that astronomers count: 2,460,882 is 2025-07-25. */
export const toJulianDayNumber = (year: number, month: number, day: number) =>
  toDayNumber({ year, month, day }) + 2_440_588

export function computeYearPillar(
  year: number,
  month: number,
  day: number,
  hour = 12,
  minute = 0,
): StemBranch & { year: number } {
  const hasBegun = toBeijingInstant(year, month, day, hour, minute) >= findSolarTermTime(year, '立春')
  const effectiveYear = hasBegun ? year : year - 1
  return { ...pairAt(effectiveYear - 4), year: effectiveYear }
}

/** From 23:00 the next day's pillar applies, unless `splitZiHour` keeps the late zi hour on its calendar day. */
export function computeDayPillar(
  year: number,
  month: number,
  day: number,
  hour = 12,
  splitZiHour = false,
): StemBranch & { idx: number } {
  const dayNumber = toJulianDayNumber(year, month, day) + (hour >= 23 && !splitZiHour ? 1 : 0)
  const idx = modulo(dayNumber + 49, 60)
  return { ...pairAt(idx), idx }
}

export function computeHourPillar(dayStem: string, hour: number): StemBranch {
  const branch = Math.floor(((hour + 1) % 24) / 2)
  return {
    gan: heavenlyStems[(2 * (heavenlyStems.indexOf(dayStem) % 5) + branch) % 10],
    zhi: earthlyBranches[branch],
  }
}

/** Takes a Beijing time. */
export function computeFourPillars(
  year: number,
  month: number,
  day: number,
  hour: number,
  minute = 0,
  splitZiHour = false,
): FourPillars {
  const yearPillar = computeYearPillar(year, month, day, hour, minute)
  const monthNo = findMonthNumber(year, toBeijingInstant(year, month, day, hour, minute))
  const firstMonthStem = 2 * (heavenlyStems.indexOf(yearPillar.gan) % 5) + 2
  const monthPillar = {
    gan: heavenlyStems[(firstMonthStem + monthNo - 1) % 10],
    zhi: earthlyBranches[(monthNo + 1) % 12],
  }
  // The late zi hour takes its stem from the next day, even where its day pillar stays.
  const hourDay = computeDayPillar(year, month, day, hour)
  return {
    year: withDetails(yearPillar),
    month: withDetails(monthPillar),
    day: withDetails(computeDayPillar(year, month, day, hour, splitZiHour)),
    hour: withDetails(computeHourPillar(hourDay.gan, hour)),
    effYear: yearPillar.year,
    monthNo,
  }
}

/** Searches no further than the term that opens a month within this civil month. */
function findMonthNumber(year: number, instant: number): number {
  const civilMonth = new Date(instant + 8 * 3_600_000).getUTCMonth() + 1
  const opening = monthStartTerms[modulo(civilMonth - 2, 12)]
  const monthNo = modulo(civilMonth - 2, 12) + 1
  return instant >= findSolarTermTime(year, opening) ? monthNo : modulo(monthNo - 2, 12) + 1
}

const withDetails = ({ gan, zhi }: StemBranch): PillarInfo => ({
  gan,
  zhi,
  nayin: getNayin(gan, zhi),
  kong: getVoidBranches(gan, zhi),
})

/** How many minutes the Sun at this longitude (degrees east) is ahead of Beijing time on that day. */
export function getSolarTimeOffset(moment: Date | WallClock, longitude: number): number {
  const { year, month, day } = toWallClock(moment)
  const dayOfYear = toJulianDayNumber(year, month, day) - toJulianDayNumber(year - 1, 12, 31)
  const angle = (2 * Math.PI * (dayOfYear - 81)) / 364
  const equationOfTime = 9.87 * Math.sin(2 * angle) - 7.53 * Math.cos(angle) - 1.5 * Math.sin(angle)
  return 4 * (longitude - 120) + equationOfTime
}

export const toTrueSolarTime = (date: Date, longitude: number) =>
  new Date(date.getTime() + getSolarTimeOffset(date, longitude) * 60_000)

export const toTrueSolarClock = (moment: WallClock, longitude: number) =>
  addMinutes(moment, getSolarTimeOffset(moment, longitude))
