import { monthGeneralLabels } from '@/charts/calendar/monthGenerals'
import { dayOfficers } from '@/charts/calendar/spirits'
import { earthlyBranches } from '@/charts/calendar/stemsBranches'

export const heavenlyGenerals = [
  ...['贵人', '腾蛇', '朱雀', '六合', '勾陈', '青龙'],
  ...['天空', '白虎', '太常', '玄武', '太阴', '天后'],
]

export const yellowBlackSpirits = [
  ...['天牢', '玉堂', '白虎', '金匮', '天德', '朱雀'],
  ...['天刑', '明堂', '青龙', '司命', '勾陈', '玄武'],
]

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
