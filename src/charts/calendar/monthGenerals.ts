import { findSolarTermTime, solarTermNames, toBeijingInstant } from './solarTerms'
import { modulo } from './stemsBranches'
import { toWallClock, type WallClock } from './wallClock'

/** By branch index: the general's name and its branch. */
export const monthGeneralLabels = [
  ...['神后子', '大吉丑', '功曹寅', '太冲卯', '天罡辰', '太乙巳'],
  ...['胜光午', '小吉未', '传送申', '从魁酉', '河魁戌', '登明亥'],
]

/** The middle terms, and the branch of the month general that begins at each. */
export const monthGeneralTerms: Record<string, string> = {
  雨水: '亥',
  春分: '戌',
  谷雨: '酉',
  小满: '申',
  夏至: '未',
  大暑: '午',
  处暑: '巳',
  秋分: '辰',
  霜降: '卯',
  小雪: '寅',
  冬至: '丑',
  大寒: '子',
}

/** The branch of the month general at this Beijing time; seconds do not count. */
export function findMonthGeneral(moment: Date | WallClock): string {
  const { year, month, day, hour, minute } = toWallClock(moment)
  const term = solarTermNames[2 * month - 1] // the middle term that begins in this month
  const hasBegun = toBeijingInstant(year, month, day, hour, minute) >= findSolarTermTime(year, term)
  return monthGeneralTerms[hasBegun ? term : solarTermNames[modulo(2 * month - 3, 24)]]
}
