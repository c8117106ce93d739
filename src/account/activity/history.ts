import { formatClockTime, formatDate, formatDayLabel, type Time } from '@/core/format'
import { readTypeAmong } from './targets'

export const historyTypeStyles = {
  course: { icon: 'book-open', label: '课程' },
  video: { icon: 'video', label: '视频' },
  live: { icon: 'radio', label: '直播' },
  article: { icon: 'file-text', label: '文章' },
  product: { icon: 'shopping-bag', label: '商品' },
  circle: { icon: 'users', label: '圈子' },
}

export const normalizeHistoryType = (type = '') =>
  readTypeAmong(historyTypeStyles)(type.replace(/^post$/i, 'circle'))

export interface ServerView {
  id: string | number
  targetType: string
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
