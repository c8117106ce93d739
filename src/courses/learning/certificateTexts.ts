import { readTime } from '@/core/format/dates'

/** 2024/3/5. A bare day is that day wherever the phone is; empty for what is no date. */
export function formatCompletionDate(completedAt: string): string {
  const time = readTime(/^\d{4}-\d\d-\d\d$/.test(completedAt) ? `${completedAt}T00:00` : completedAt)
  return time ? `${time.year}/${time.month}/${time.day}` : ''
}
