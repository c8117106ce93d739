import { formatClockTime, formatDate, formatDayLabel, type Time } from '@/core/format'
import { readTypeAmong, toKindName } from './targets'
import { pickKinds } from './thingKinds'

export const historyTypeStyles = pickKinds('course', 'video', 'live', 'article', 'product', 'circle')

export const normalizeHistoryType = (type = '') =>
  readTypeAmong(historyTypeStyles)(type.replace(/^post$/i, 'circle'))

export interface ServerView {
  id: string | number
  targetType: string
  targetId: string | number
  title: string
  cover: string
  createdAt: string
}

export interface BrowseHistoryGroup {
  date: string
  label: string
  items: {
    id: string
    type: keyof typeof historyTypeStyles
    title: string
    cover?: string
    viewedAt: string
  }[]
}

export const historyDayLabel = (time: Time) => ({ date: formatDate(time), label: formatDayLabel(time) })

/** A day stands where it first occurs. */
export function groupHistory(views: Partial<ServerView>[]): BrowseHistoryGroup[] {
  const groups = new Map<string, BrowseHistoryGroup>()
  for (const { id, targetType, title, cover, createdAt = '' } of views) {
    const day = historyDayLabel(createdAt)
    const group = groups.get(day.date) ?? { ...day, items: [] }
    groups.set(day.date, group)
    group.items.push({
      id: String(id),
      type: normalizeHistoryType(targetType),
      title: title ?? '',
      cover: cover || undefined,
      viewedAt: formatClockTime(createdAt),
    })
  }
  return [...groups.values()]
}

/** What each record of the history is about, by the record's id. */
export type HistoryTargets = Map<string, { type: string; id: string }>

export const indexHistoryTargets = (views: Partial<ServerView>[]): HistoryTargets =>
  new Map(
    views.map(({ id, targetType, targetId }) => [
      String(id),
      { type: toKindName(targetType), id: String(targetId ?? '') },
    ]),
  )
