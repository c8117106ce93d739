import { weekdayNames } from '@/charts/calendar/dateNames'
import { toJulianDayNumber } from '@/charts/calendar/fourPillars'
import { lunarDayAt } from '@/charts/calendar/lunar'
import { sixtyJiazi } from '@/charts/calendar/stemsBranches'
import type { CalendarDate } from '@/charts/calendar/wallClock'
import { twoDigits } from '@/core/format'
import { describeLunarDate } from './almanacDay'

/** One date in many calendars, each as a text to show. */
export interface EraConversion {
  gregorian: string
  lunar: string
  ganzhiYear: string
  ganzhiMonth: string
  ganzhiDay: string
  zodiac: string
  reignEra: string
  julianDay: string
  weekday: string
  quickList: { label: string; value: string }[]
}

export function convertEra({ year, month, day }: CalendarDate): EraConversion {
  const lunarDay = lunarDayAt({ year, month, day })
  const { yearPair, monthPair, dayPair, zodiac } = lunarDay
  // The lunar year begins on 正月初一, that of the stems and branches with 立春.
  const lunarDate = `${lunarDay.lunarYearPair}年${describeLunarDate(lunarDay)}`
  const weekday = `星期${weekdayNames[lunarDay.weekday]}`
  return {
    gregorian: `公元 ${year}年 ${month}月 ${day}日`,
    lunar: `农历 ${lunarDate}`,
    ganzhiYear: `${yearPair}年`,
    ganzhiMonth: `${monthPair}月`,
    ganzhiDay: `${dayPair}日`,
    zodiac: `生肖 ${zodiac}`,
    reignEra: `黄帝纪元 ${year + 2697} 年 · 干支第 ${sixtyJiazi.indexOf(yearPair) + 1} 位`,
    julianDay: `儒略日 JD ${toJulianDayNumber(year, month, day)}`,
    weekday,
    quickList: [
      { label: '公历', value: `${year}-${twoDigits(month)}-${twoDigits(day)}` },
      { label: '农历', value: lunarDate },
      { label: '干支', value: [yearPair, monthPair, dayPair].join('·') },
      { label: '星期', value: weekday },
      { label: '生肖', value: zodiac },
      { label: '星座', value: `${lunarDay.westernSign}座` },
    ],
  }
}
