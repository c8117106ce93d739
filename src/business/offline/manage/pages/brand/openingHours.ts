import type { OpeningDay } from '@/business/offline/offlineRecords'
import { getOpeningDayLabel } from '@/business/offline/vocabulary'

/** A week in one line: 09:00–18:00 · 周六/周日闭馆, or the first three open days where their hours differ. */
export function summariseOpeningHours(days?: OpeningDay[]): string {
  if (!Array.isArray(days) || !days.length) return '未设置'
  const openDays = days.filter(({ isOpen, open, close }) => isOpen && open && close)
  if (!openDays.length) return '暂未营业'
  const rangeOf = ({ open, close }: OpeningDay) => `${open}–${close}`
  if (new Set(openDays.map(rangeOf)).size > 1)
    return openDays
      .slice(0, 3)
      .map((one) => `${getOpeningDayLabel(one.day)} ${rangeOf(one)}`)
      .join(' · ')
  const closed = days.filter(({ isOpen }) => !isOpen).map(({ day }) => getOpeningDayLabel(day))
  return rangeOf(openDays[0]) + (closed.length ? ` · ${closed.join('/')}闭馆` : '')
}
