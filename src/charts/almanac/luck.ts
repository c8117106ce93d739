import type { LunarDay } from '@/charts/calendar/lunar'

export type Luck = 'good' | 'bad' | 'neutral'

/** The twelve gods of the day and of the hour, in their order. */
export const pathGodLuck: Record<string, Luck> = {
  青龙: 'good',
  明堂: 'good',
  天刑: 'bad',
  朱雀: 'bad',
  金匮: 'good',
  天德: 'good',
  白虎: 'bad',
  玉堂: 'good',
  天牢: 'bad',
  玄武: 'bad',
  司命: 'good',
  勾陈: 'bad',
}

/** Of the twelve officers; the others are neutral. */
const officerScores: Record<string, number> = { 除: 1, 满: 1, 定: 1, 成: 1, 开: 1, 破: -1, 危: -1, 闭: -1 }

/** Weighs the officer, the god and whether the day suits more than it forbids. */
export function rateDayLuck({
  officer,
  godLuck,
  yi,
  ji,
}: Pick<LunarDay, 'officer' | 'godLuck' | 'yi' | 'ji'>): Luck {
  let score = officerScores[officer] ?? 0
  if (godLuck === '吉') score++
  if (godLuck === '凶') score--
  if (yi.length - ji.length >= 4) score++
  if (ji.length - yi.length >= 4) score--
  if (score > 0) return 'good'
  return score < 0 ? 'bad' : 'neutral'
}
