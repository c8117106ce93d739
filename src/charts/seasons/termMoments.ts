import { weekdayNames } from '@/charts/calendar/dateNames'
import { lunarDayAt, type SolarTermMoment } from '@/charts/calendar/lunar'
import { toBeijingClock, toBeijingInstant } from '@/charts/calendar/solarTerms'
import { type CalendarDate, getWeekday, toDayNumber } from '@/charts/calendar/wallClock'
import { twoDigits } from '@/core/format'
import type { SolarTermInfo } from './terms/solarTermInfo'
import { findSolarTerm } from './terms/solarTermTable'

// All dates and times here are Beijing's, wherever the device is.

/** One term of one year. */
export interface TermMoment extends CalendarDate {
  name: string
  /** The instant at which it begins. */
  date: number
  /** "2月4日" */
  dateText: string
  /** "04:02:08" */
  timeText: string
  /** "04:02" */
  clockText: string
  /** "周三" */
  weekText: string
  /** "腊月十七" */
  lunarText: string
  info: SolarTermInfo
}

export interface TermNowState {
  current: TermMoment
  next: TermMoment
  /** From 1, in whole days since the term's moment. In its last hours it may pass `dayTotal`, which is rounded. */
  dayIn: number
  dayTotal: number
  /** The pentad: 1, 2 or 3. */
  houIndex: number
  msToNext: number
  shujiu?: string
  sanfu?: string
}

const dayLength = 86_400_000

function buildTermMoment(moment: SolarTermMoment): TermMoment {
  const { name, year, month, day, hour, minute, second = 0 } = moment
  const { monthName, dayName } = lunarDayAt(moment)
  const clockText = `${twoDigits(hour)}:${twoDigits(minute)}`
  return {
    name,
    year,
    month,
    day,
    date: toBeijingInstant(year, month, day, hour, minute) + 1000 * second,
    dateText: `${month}月${day}日`,
    timeText: `${clockText}:${twoDigits(second)}`,
    clockText,
    weekText: `周${weekdayNames[getWeekday(moment)]}`,
    lunarText: `${monthName}月${dayName}`,
    info: findSolarTerm(name)!,
  }
}

const yearTables = new Map<number, TermMoment[]>()

/** From 小寒 to 冬至. Each year is worked out once, as that takes longer than a frame. */
export function buildYearTermTable(year: number): TermMoment[] {
  const table =
    yearTables.get(year) ??
    lunarDayAt({ year, month: 6, day: 1 })
      .solarTerms.filter((moment) => moment.year === year)
      .map(buildTermMoment)
  yearTables.set(year, table)
  return table
}

export function computeTermNow(instant: number): TermNowState {
  const { year } = toBeijingClock(instant)
  const hasBegun = ({ date }: TermMoment) => date <= instant
  const terms = buildYearTermTable(year)
  const current = terms.findLast(hasBegun) ?? buildYearTermTable(year - 1).at(-1)!
  const next = terms.find((term) => !hasBegun(term)) ?? buildYearTermTable(year + 1)[0]
  const dayIn = Math.floor((instant - current.date) / dayLength) + 1
  return {
    current,
    next,
    dayIn,
    dayTotal: Math.round((next.date - current.date) / dayLength),
    houIndex: Math.min(3, Math.ceil(dayIn / 5)),
    msToNext: next.date - instant,
    shujiu: shujiuLabel(instant),
    sanfu: sanfuLabel(instant),
  }
}

/** "三九第2天": the nine times nine days that begin with the day of the winter solstice. */
function shujiuLabel(instant: number): string | undefined {
  const today = toBeijingClock(instant)
  const solstice = buildYearTermTable(today.month === 12 ? today.year : today.year - 1).at(-1)!
  const days = toDayNumber(today) - toDayNumber(solstice)
  if (days >= 0 && days < 81) return `${'一二三四五六七八九'[Math.floor(days / 9)]}九第${(days % 9) + 1}天`
}

/** "中伏第3天" */
function sanfuLabel(instant: number): string | undefined {
  const { fu } = lunarDayAt(toBeijingClock(instant))
  return fu && `${fu.name}第${fu.day}天`
}
