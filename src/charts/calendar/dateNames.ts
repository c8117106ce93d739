import { earthlyBranches, modulo } from './stemsBranches'

/** 0 is Sunday. */
export const weekdayNames = ['日', '一', '二', '三', '四', '五', '六']

const englishMonthNames = [
  ...['JANUARY', 'FEBRUARY', 'MARCH', 'APRIL', 'MAY', 'JUNE'],
  ...['JULY', 'AUGUST', 'SEPTEMBER', 'OCTOBER', 'NOVEMBER', 'DECEMBER'],
]
const chineseMonthNames = [
  ...['一月', '二月', '三月', '四月', '五月', '六月'],
  ...['七月', '八月', '九月', '十月', '十一月', '十二月'],
]

/** 1 to 12: "一月" to "十二月". */
export const getMonthName = (month: number) => chineseMonthNames[month - 1]

/** 1 to 12: "JANUARY" to "DECEMBER". */
export const getEnglishMonthName = (month: number) => englishMonthNames[month - 1]

/** "早子时" for hour 0, "晚子时" for 23, "丑时" for 1 and 2. */
export function formatHourName(hour: number): string {
  if (hour === 23) return '晚子时'
  if (hour === 0) return '早子时'
  return `${earthlyBranches[Math.floor(modulo(hour + 1, 24) / 2)]}时`
}
