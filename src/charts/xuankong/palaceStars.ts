import type { WallClock } from '@/charts/calendar/wallClock'
import {
  computeDayStar,
  computeHourStar,
  computeYearStar,
  flyStars,
  getMonthStar,
  isYangDunPeriod,
} from './flyingStars'
import type { HouseChart } from './houseChart'

/** All that has flown into one palace. */
export interface PalaceStars {
  /** Its trigram, or 中. */
  name: string
  shan: number
  xiang: number
  yun: number
  /** The stars of the moment, by 年, 月, 日 and 时. */
  times: Record<string, number>
}

/** By palace, 1 to 9. Of the moment's stars only the hour's fly backward, in the yin half of the year. */
export function placeStars(
  chart: HouseChart,
  { year, month, day, hour }: WallClock,
): Record<number, PalaceStars> {
  const timePlates = Object.entries({
    年: flyStars(computeYearStar(year, month, day), true),
    月: flyStars(getMonthStar(year, month, day), true),
    日: flyStars(computeDayStar(year, month, day), true),
    时: flyStars(computeHourStar(year, month, day, hour), isYangDunPeriod(year, month, day)),
  })
  const starsOf = (name: string, palace: number): PalaceStars => ({
    name,
    shan: chart.shanPan[palace],
    xiang: chart.xiangPan[palace],
    yun: chart.yunPan[palace],
    times: Object.fromEntries(timePlates.map(([unit, plate]) => [unit, plate[palace]])),
  })
  return Object.fromEntries([...'坎坤震巽中乾兑艮离'].map((name, i) => [i + 1, starsOf(name, i + 1)]))
}
