import { beijingNow } from '@server/base/beijingTime'
import { describeLunarDate, describeLunarYear } from '@/charts/almanac/almanacDay'
import { holidayDate, holidayTable } from '@/charts/almanac/countdowns'
import { weekdayNames } from '@/charts/calendar/dateNames'
import { lunarDayAt, lunarToSolar } from '@/charts/calendar/lunar'
import {
  findSolarTermsAround,
  findSolarTermTime,
  solarTermNames,
  toBeijingClock,
} from '@/charts/calendar/solarTerms'
import { addDays, type CalendarDate, getWeekday, toDayNumber } from '@/charts/calendar/wallClock'
import { compose } from './compose'

const days = ['今[天日]', '明[天日]', '后[天日]'].map((words) => new RegExp(words))

/** What people ask about, and what the almanac calls it. */
const matters: [words: RegExp, names: string[]][] = [
  [/出行|出门|旅行|旅游|远行/, ['出行']],
  [/搬家|入宅|乔迁|搬新/, ['入宅', '移徙']],
  [/结婚|领证|嫁娶|婚礼/, ['嫁娶']],
  [/开业|开张|开市/, ['开市']],
  [/理发|剪头|剪发/, ['理发']],
  [/装修|动土|修造/, ['动土', '修造']],
  [/签约|签合同|签字/, ['立券', '交易']],
]

/** What the almanac has on today, tomorrow or the day after. */
export function explainDay(question: string): string | undefined {
  const [, names = []] = matters.find(([words]) => words.test(question)) ?? []
  const ahead = days.findIndex((words) => words.test(question))
  if (ahead < 0 || !(names.length || /黄历|老黄历|宜忌|吉日|好日子/.test(question))) return undefined

  const day = lunarDayAt(addDays(beijingNow(), ahead))
  const [yi, ji] = [day.yi, day.ji].map((column) => names.filter((name) => column.includes(name)))
  const verdict = [yi.length && `宜${yi.join('、')}`, ji.length && `忌${ji.join('、')}`].filter(Boolean)
  return compose(
    names.length > 0 &&
      (verdict.length
        ? `照黄历，${'今明后'[ahead]}天${verdict.join('，')}。`
        : `${'今明后'[ahead]}天的黄历没有提到${names.join('和')}，算平常日子。`),
    `这一天是农历${describeLunarDate(day)}，宜${day.yi.slice(0, 6).join('、')}；忌${day.ji.slice(0, 6).join('、')}。`,
    '这是古人择日的习俗，不是预报。真要拿主意，先看天气、路况和自己的安排。',
  )
}

/** Each holiday and each solar term, and its day in a year. */
const feasts: [name: string, dayIn: (year: number) => CalendarDate | undefined][] = [
  ...holidayTable.map((rule): (typeof feasts)[number] => [
    rule.name.replace(/(?<=..)节/, ''),
    (year) => holidayDate(rule, year),
  ]),
  ...solarTermNames.map((name): (typeof feasts)[number] => [
    name,
    (year) => toBeijingClock(findSolarTermTime(year, name)),
  ]),
]

const aheadOfYears = [/今年|本年/, /明年/, /后年/, /去年/]

/** The year that is meant by 今年 or 2027年, or undefined. */
export function readYear(question: string): number | undefined {
  const ahead = aheadOfYears.findIndex((words) => words.test(question))
  if (ahead >= 0) return beijingNow().year + [0, 1, 2, -1][ahead]
  const [, year] = /(\d{4})\s*年?/.exec(question) ?? []
  return Number(year) || undefined
}

const nameDay = ({ month, day }: CalendarDate) => `${month}月${day}日`

const nameWeekday = (date: CalendarDate) => `${nameDay(date)}，星期${weekdayNames[getWeekday(date)]}`

/** On which day a feast falls, how far off it is, what a year is called, and what today is in the old calendar. */
export function explainDate(question: string): string | undefined {
  const today = beijingNow()
  const asked = readYear(question)
  const named = question.replace(/过年|新年|大年初一/, '春节').replace('大年三十', '除夕')
  const [name, dayIn] = feasts.find(([feast]) => named.includes(feast)) ?? []
  if (
    name &&
    dayIn &&
    /哪一?天|几[月号]|多少号|什么时候|何时|星期几|周几|还有(几|多少)天|多久|日期/.test(question)
  ) {
    const years = asked ? [asked] : [today.year - 1, today.year, today.year + 1]
    const day = years.map(dayIn).find((one) => one && (asked || toDayNumber(one) >= toDayNumber(today)))
    if (!day) return undefined
    const left = toDayNumber(day) - toDayNumber(today)
    return `${day.year}年的${name}是${nameWeekday(day)}，农历${describeLunarDate(lunarDayAt(day))}${left > 0 ? `，还有${left}天` : left ? '' : '，就是今天'}。`
  }
  if (asked && /干支|属(什么|啥|相)|生肖|(是|叫)(什么|啥)年|什么命/.test(question)) {
    const newYear = lunarToSolar({ year: asked, month: 1, day: 1 })
    return `${asked}年是${describeLunarYear(lunarDayAt(newYear)).replace(' · ', '，')}。农历年从正月初一（${newYear.month}月${newYear.day}日）算起，在那之前还属上一年。`
  }
  if (/什么节气|下一?个节气/.test(question)) {
    const place = solarTermNames.findIndex((term) => question.includes(term))
    if (place >= 0)
      return `${solarTermNames[place]}之前是${solarTermNames.at(place - 1)}，之后是${solarTermNames[(place + 1) % 24]}。`
    const { prev, next } = findSolarTermsAround(new Date())
    return `眼下是${prev.name}，从${nameDay(toBeijingClock(prev.date))}起；下一个节气是${next.name}，在${nameDay(toBeijingClock(next.date))}。`
  }
  if (/今[天日]/.test(question) && /农历|阴历|初几|几号|星期几|周几|日子/.test(question))
    return `今天是${nameWeekday(today)}，农历${describeLunarDate(lunarDayAt(today))}，${describeLunarYear(lunarDayAt(today))}。`
  return undefined
}
