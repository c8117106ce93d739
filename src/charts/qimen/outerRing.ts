import { findSolarTermTime, solarTermNames, toBeijingInstant } from '@/charts/calendar/solarTerms'
import { dayOfficers } from '@/charts/calendar/spirits'
import { earthlyBranches, modulo } from '@/charts/calendar/stemsBranches'
import { toWallClock, type WallClock } from '@/charts/calendar/wallClock'

/** By branch index: the general's name and its branch. */
export const monthGeneralLabels = [
  ...['神后子', '大吉丑', '功曹寅', '太冲卯', '天罡辰', '太乙巳'],
  ...['胜光午', '小吉未', '传送申', '从魁酉', '河魁戌', '登明亥'],
]

export const heavenlyGenerals = [
  ...['贵人', '腾蛇', '朱雀', '六合', '勾陈', '青龙'],
  ...['天空', '白虎', '太常', '玄武', '太阴', '天后'],
]

export const yellowBlackSpirits = [
  ...['天牢', '玉堂', '白虎', '金匮', '天德', '朱雀'],
  ...['天刑', '明堂', '青龙', '司命', '勾陈', '玄武'],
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

export type SpiritMode = 'year' | 'month' | 'day' | 'hour'

export interface OuterRingEntry {
  zhi: string
  label: string
  /** The day officer, in the ring of 天门地户 only. */
  jianchu?: string
}

const spiritOffsets = { year: 0, month: 3, day: 6, hour: 9 }

/**
 * What stands at the twelve branches around the board, or null for stems only.
 * 天门地户 wins over the spirits; `general` is the branch index of the month general.
 */
export function buildOuterRing(
  showsGates: boolean,
  spirits: SpiritMode | null,
  general: number,
): OuterRingEntry[] | null {
  if (showsGates)
    return earthlyBranches.map((zhi, i) => ({
      zhi,
      label: monthGeneralLabels[(general + i) % 12].slice(0, 2) + zhi,
      jianchu: dayOfficers[(i + 5 * general) % 12],
    }))
  if (!spirits) return null
  const names = spirits === 'day' || spirits === 'hour' ? yellowBlackSpirits : heavenlyGenerals
  return earthlyBranches.map((zhi, i) => ({ zhi, label: names[(i + spiritOffsets[spirits] + general) % 12] }))
}
