import type { ServerBaziChart, ServerLuckCycle } from '@/charts/bazi/serverChart'
import type { FourPillars } from '@/charts/calendar/fourPillars'
import { findMonthTermsAround } from '@/charts/calendar/solarTerms'
import { getTenGod, indexOfPair, isYang, pairAt } from '@/charts/calendar/stemsBranches'
import { toTicks, type WallClock } from '@/charts/calendar/wallClock'

/**
 * Ten luck cycles of ten years. A man of a yang year and a woman of a yin year go forwards from the month pillar,
 * others backwards. Three days to the term in that direction make a year, and a minute two hours.
 */
export function castLuck(birth: WallClock, pillars: FourPillars, isMale: boolean): ServerBaziChart['qiYun'] {
  const isForward = isYang(pillars.year.gan) === isMale
  const { prev, next } = findMonthTermsAround(birth)
  const born = toTicks(birth) - 8 * 3_600_000
  const minutes = Math.floor((isForward ? next.date - born : born - prev.date) / 60_000)
  const years = Math.floor(minutes / 4320)
  const months = Math.floor((minutes % 4320) / 360)
  const days = Math.floor((minutes % 360) / 12)

  const start = new Date(toTicks(birth))
  start.setUTCFullYear(birth.year + years, birth.month - 1 + months, birth.day + days)
  start.setUTCHours(birth.hour + 2 * (minutes % 12))
  const startYear = start.getUTCFullYear()

  const dayStem = pillars.day.gan
  const monthIndex = indexOfPair(pillars.month.gan, pillars.month.zhi)
  const daYun = Array.from({ length: 10 }, (_, i): ServerLuckCycle => {
    const { gan, zhi } = pairAt(monthIndex + (isForward ? i + 1 : -i - 1))
    const year = startYear + 10 * i
    return {
      startYear: year,
      endYear: year + 9,
      startAge: year - pillars.effYear + 1,
      tianGan: gan,
      diZhi: zhi,
      ganShiShen: getTenGod(dayStem, gan),
      zhiShiShen: getTenGod(dayStem, zhi),
      liuNian: Array.from({ length: 10 }, (_, k) => castFlowYear(year + k, dayStem, pillars.effYear)),
    }
  })
  const date = `${startYear}年${start.getUTCMonth() + 1}月${start.getUTCDate()}日`
  return { desc: `出生后${years}年${months}个月${days}天起运，${date}交运`, daYun }
}

/** A person is one year old in the year of birth. */
function castFlowYear(year: number, dayStem: string, birthYear: number) {
  const { gan, zhi } = pairAt(year - 4)
  return {
    year,
    ganZhi: gan + zhi,
    ganShiShen: getTenGod(dayStem, gan),
    zhiShiShen: getTenGod(dayStem, zhi),
    age: year - birthYear + 1,
  }
}
