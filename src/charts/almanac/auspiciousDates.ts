import { weekdayNames } from '@/charts/calendar/dateNames'
import { type LunarDay, lunarDayAt } from '@/charts/calendar/lunar'
import { addDays, type CalendarDate, toWallClock } from '@/charts/calendar/wallClock'
import { twoDigits } from '@/core/format'
import { mapInSteps } from '@/core/page/inSteps'
import { describeClash, describeLunarDate } from './almanacDay'
import { rateDayLuck, yellowRoadGods } from './luck'

export interface DateScore {
  /** 1 to 100 */
  score: number
  reasons: string[]
}

export interface ZejiCandidate extends DateScore {
  date: CalendarDate
  /** "2025-03-08" */
  solarText: string
  weekday: string
  /** "三月初八" */
  lunarText: string
  /** "甲子日" */
  ganzhi: string
  /** "满日" */
  jianChu: string
  /** "冲马(甲午) 煞南" */
  chongSha: string
  daysFromNow: number
}

export const searchRanges = [
  { days: 90, label: '未来三月' },
  { days: 180, label: '未来半年' },
  { days: 365, label: '未来一年' },
]

export function getScoreGrade(score: number): { label: string; style: 'gold' | 'good' | 'plain' } {
  if (score >= 90) return { label: '上吉', style: 'gold' }
  return score >= 75 ? { label: '次吉', style: 'good' } : { label: '平', style: 'plain' }
}

export type ScoredDay = Pick<LunarDay, 'yi' | 'ji' | 'officer' | 'god' | 'godLuck' | 'goodGods' | 'badGods'>

/** `matched` are the event's activities that the day suits. */
export function scoreDateForEvent(day: ScoredDay, matched: string[]): DateScore {
  const { yi, ji, officer, god, godLuck, goodGods, badGods } = day
  const reasons = [
    `黄历载明宜「${matched.join('、')}」`,
    yellowRoadGods.includes(god) ? `黄道日（天神${god}）` : `黑道日（天神${god}），谨慎择用`,
  ]
  let score = 55
  const luck = rateDayLuck({ officer, godLuck, yi, ji })
  if (luck === 'good') {
    score += 20
    reasons.push(`综合吉度佳（${officer}日 · 天神${godLuck} · 宜多忌少）`)
  }
  if (luck === 'bad') {
    score -= 18
    reasons.push(`综合吉度差（${officer}日 · 天神${godLuck} · 忌多宜少）`)
  }
  if (godLuck === '吉') score += 8
  score += Math.min(2 * goodGods.length, 12) - Math.min(2 * badGods.length, 12)
  if (goodGods.length) reasons.push(`吉神：${goodGods.slice(0, 4).join(' ')}`)
  if (badGods.length) reasons.push(`凶煞：${badGods.slice(0, 4).join(' ')}`)
  score += Math.max(-5, Math.min(5, yi.length - ji.length))
  return { score: Math.max(1, Math.min(100, score)), reasons }
}

/** The best days from tomorrow on. A day that forbids any of the activities is out. */
export async function findAuspiciousDates(
  terms: string[],
  days: number,
  limit: number,
): Promise<ZejiCandidate[]> {
  if (!terms.length) return []
  const today = toWallClock(new Date())
  const distances = Array.from({ length: days }, (_, i) => i + 1)
  const found = await mapInSteps(distances, (daysFromNow) => {
    const day = lunarDayAt(addDays(today, daysFromNow))
    const { yi, ji } = day
    const matched = terms.filter((term) => yi.includes(term))
    if (!matched.length || terms.some((term) => ji.includes(term))) return []
    return [toCandidate(day, matched, daysFromNow)]
  })
  return found
    .flat()
    .sort((a, b) => b.score - a.score)
    .slice(0, limit)
}

function toCandidate(day: LunarDay, matched: string[], daysFromNow: number): ZejiCandidate {
  const { solar } = day
  return {
    date: solar,
    solarText: `${solar.year}-${twoDigits(solar.month)}-${twoDigits(solar.day)}`,
    weekday: `星期${weekdayNames[day.weekday]}`,
    lunarText: describeLunarDate(day),
    ganzhi: `${day.dayPair}日`,
    jianChu: `${day.officer}日`,
    chongSha: describeClash(day),
    daysFromNow,
    ...scoreDateForEvent(day, matched),
  }
}
