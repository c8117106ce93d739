import { toBeijingClock } from '@/charts/calendar/solarTerms'
import { buildYearTermTable } from '@/charts/seasons/termMoments'

const dayNumber = (instant: number) => Math.floor((instant + 8 * 3_600_000) / 86_400_000)

/** A term's day is the whole of that day in Beijing, also the hours before the term begins. */
export function findTermsToday(now: number) {
  const { year } = toBeijingClock(now)
  const terms = [year - 1, year, year + 1].flatMap((one) => buildYearTermTable(one))
  const index = terms.findIndex(({ date }) => dayNumber(date) > dayNumber(now))
  const [last, next] = [terms[index - 1], terms[index]]
  return {
    last,
    isItsDay: dayNumber(last.date) === dayNumber(now),
    next: { name: next.name, daysUntil: dayNumber(next.date) - dayNumber(now) },
  }
}
