import { lunarToSolar } from './lunar'
import type { WallClock } from './wallClock'

export interface BirthTimeInput extends WallClock {
  isLunar?: boolean
  isLeapMonth?: boolean
}

/** Throws when the lunar calendar has no such day. */
export function lunarToSolarBirthTime({ isLunar, isLeapMonth, ...time }: BirthTimeInput): WallClock {
  if (!isLunar) return time
  try {
    return { ...time, ...lunarToSolar({ ...time, isLeapMonth }) }
  } catch {
    throw new Error('农历日期无效，请重新选择')
  }
}

/** `ok` is false when the lunar calendar has no such day; the date is then the one given. */
export function toSolarBirthTime(input: BirthTimeInput): { date: WallClock; ok: boolean } {
  try {
    return { date: lunarToSolarBirthTime(input), ok: true }
  } catch {
    const { isLunar, isLeapMonth, ...date } = input
    return { date, ok: false }
  }
}
