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

export const pathGods = Object.keys(pathGodLuck)

/** The gods of a yellow-road day. */
export const yellowRoadGods = pathGods.filter((god) => pathGodLuck[god] === 'good')

/** Of the twelve officers; the others are neutral. */
const zhixingLuck: Record<string, Luck> = {
  除: 'good',
  满: 'good',
  定: 'good',
  成: 'good',
  开: 'good',
  破: 'bad',
  危: 'bad',
  闭: 'bad',
}

/** Weighs the officer, the god and whether the day suits more than it forbids. */
export function rateDayLuck({
  officer,
  godLuck,
  yi,
  ji,
}: Pick<LunarDay, 'officer' | 'godLuck' | 'yi' | 'ji'>): Luck {
  let score = 0
  if (zhixingLuck[officer] === 'good') score++
  if (zhixingLuck[officer] === 'bad') score--
  if (godLuck === '吉') score++
  if (godLuck === '凶') score--
  if (yi.length - ji.length >= 4) score++
  if (ji.length - yi.length >= 4) score--
  if (score > 0) return 'good'
  return score < 0 ? 'bad' : 'neutral'
}
