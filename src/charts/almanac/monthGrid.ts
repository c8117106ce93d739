import { getMonthName } from '@/charts/calendar/dateNames'
import { type LunarDay, lunarDayAt } from '@/charts/calendar/lunar'
import { addDays, getWeekday, monthLength, toDayNumber, toWallClock } from '@/charts/calendar/wallClock'
import { mapInSteps } from '@/core/page/inSteps'
import { type Luck, rateDayLuck } from './luck'

export interface MonthCell {
  solarDay: number
  /** "初二", or "闰六月" on the first day of a lunar month; empty outside the month. */
  lunarDay: string
  luck: Luck
  festival?: string
  isToday: boolean
  isCurrentMonth: boolean
}

export interface YearMonthCard {
  month: number
  /** "一月" */
  label: string
  /** The lunar month on the 15th, such as "五月". */
  lunarLabel: string
  solarTerms: string[]
  festival?: string
  goodDays: number
}

const festivalOf = (day: LunarDay): string | undefined => day.solarFestivals[0] ?? day.lunarFestivals[0]

/** Whole weeks from Sunday to Saturday. */
export function buildMonthGrid(year: number, month: number): { title: string; cells: MonthCell[] } {
  const first = { year, month, day: 1 }
  const today = toDayNumber(toWallClock(new Date()))
  const outside = (solarDay: number): MonthCell => ({
    solarDay,
    lunarDay: '',
    luck: 'neutral',
    isToday: false,
    isCurrentMonth: false,
  })

  const leading = getWeekday(first)
  const cells = Array.from({ length: leading }, (_, i) => outside(addDays(first, i - leading).day))
  for (let day = 1; day <= monthLength(year, month); day++) {
    const lunarDay = lunarDayAt({ year, month, day })
    cells.push({
      solarDay: day,
      lunarDay: lunarDay.day === 1 ? `${lunarDay.monthName}月` : lunarDay.dayName,
      luck: rateDayLuck(lunarDay),
      festival: festivalOf(lunarDay) ?? (lunarDay.solarTerm || undefined),
      isToday: toDayNumber({ year, month, day }) === today,
      isCurrentMonth: true,
    })
  }
  for (let day = 1; cells.length % 7; day++) cells.push(outside(day))

  return { title: `${year}年 ${getMonthName(month)} · ${lunarDayAt(first).yearPair}年`, cells }
}

export async function buildYearOverview(year: number): Promise<{ title: string; months: YearMonthCard[] }> {
  const summer = lunarDayAt({ year, month: 6, day: 1 })
  const dates = Array.from({ length: 12 }, (_, i) => i + 1).flatMap((month) =>
    Array.from({ length: monthLength(year, month) }, (_, i) => ({ year, month, day: i + 1 })),
  )
  const days = await mapInSteps(dates, ({ month, ...date }) => {
    const lunarDay = lunarDayAt({ ...date, month })
    return {
      month,
      lunarLabel: date.day === 15 ? `${lunarDay.monthName}月` : '',
      solarTerm: lunarDay.solarTerm,
      festival: festivalOf(lunarDay),
      isGood: rateDayLuck(lunarDay) === 'good',
    }
  })
  const months = Array.from({ length: 12 }, (_, i): YearMonthCard => {
    const ofMonth = days.filter(({ month }) => month === i + 1)
    return {
      month: i + 1,
      label: getMonthName(i + 1),
      lunarLabel: ofMonth[14].lunarLabel,
      solarTerms: ofMonth.flatMap(({ solarTerm }) => solarTerm || []).slice(0, 2),
      festival: ofMonth.find(({ festival }) => festival)?.festival,
      goodDays: ofMonth.filter(({ isGood }) => isGood).length,
    }
  })
  return { title: `${year}年 · ${summer.yearPair}${summer.zodiac}年`, months }
}
