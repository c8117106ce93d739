import { loadLunar } from '@/charts/calendar/loadLunar'
import type { CalendarDate } from '@/charts/calendar/wallClock'

/** From 1 to 12; the first month is 一月 here. */
export const lunarMonthNames = [
  ...['', '一月', '二月', '三月', '四月', '五月', '六月'],
  ...['七月', '八月', '九月', '十月', '十一月', '十二月'],
]

/** From 1 to 30. */
export const lunarDayNames = [
  '',
  ...['初一', '初二', '初三', '初四', '初五', '初六', '初七', '初八', '初九', '初十'],
  ...['十一', '十二', '十三', '十四', '十五', '十六', '十七', '十八', '十九', '二十'],
  ...['廿一', '廿二', '廿三', '廿四', '廿五', '廿六', '廿七', '廿八', '廿九', '三十'],
]

/** "闰四月初五" */
export const formatXiaoliurenDate = (date: { month: number; day: number; isLeapMonth: boolean }) =>
  (date.isLeapMonth ? '闰' : '') + lunarMonthNames[date.month] + (lunarDayNames[date.day] ?? date.day)

/** The lunar date of the solar day, also after 23:00. Empty when the lunar calendar does not load. */
export async function findXiaoliurenDate({ year, month, day }: CalendarDate): Promise<string> {
  try {
    return formatXiaoliurenDate((await loadLunar()).lunarDayAt({ year, month, day }))
  } catch {
    return ''
  }
}
