import type { FourPillars, PillarInfo } from '@/charts/calendar/fourPillars'
import { lunarDayAt } from '@/charts/calendar/lunar'
import type { StemBranch } from '@/charts/calendar/stemsBranches'
import type { WallClock } from '@/charts/calendar/wallClock'
import { twoDigits } from '@/core/format'

/** "2026年07月10日 09:05" */
export const describeMoment = ({ year, month, day, hour, minute }: WallClock) =>
  `${year}年${twoDigits(month)}月${twoDigits(day)}日 ${twoDigits(hour)}:${twoDigits(minute)}`

/** "四月初五", "闰四月初五" */
export function describeLunarDate(moment: WallClock): string {
  const { monthName, dayName } = lunarDayAt(moment)
  return `${monthName}月${dayName}`
}

/** "壬申年七月十八 巳时" */
export function describeLunarHour(moment: WallClock, hourBranch: string): string {
  const { lunarYearPair, monthName, dayName } = lunarDayAt(moment)
  return `${lunarYearPair}年${monthName}月${dayName} ${hourBranch}时`
}

export const describePair = ({ gan, zhi }: StemBranch) => gan + zhi

/** The void branches of a pillar. */
export const describeVoid = ({ kong }: PillarInfo) => kong.join('')

/** One text for each pillar; the pages call the hour's `time`. */
export const describePillars = (
  { year, month, day, hour }: FourPillars,
  describe: (pillar: PillarInfo) => string = describePair,
) => ({ year: describe(year), month: describe(month), day: describe(day), time: describe(hour) })
