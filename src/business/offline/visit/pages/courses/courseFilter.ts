import type { OfflineCourse } from '@/business/offline/offlineRecords'
import { readTime } from '@/core/format'

export const timeRanges = [
  { key: 'all', label: '全部时间' },
  { key: 'today', label: '今天' },
  { key: 'week', label: '本周' },
  { key: 'month', label: '本月' },
] as const

export interface CourseFilter {
  stationId: string
  text: string
  range: (typeof timeRanges)[number]['key']
}

function liesIn(range: CourseFilter['range'], startTime: string): boolean {
  const [start, now] = [readTime(startTime), readTime(Date.now())!]
  if (range === 'all') return true
  if (!start) return false
  if (range === 'today') return start.dayNumber === now.dayNumber
  if (range === 'week') return start.ms >= now.ms && start.ms <= now.ms + 7 * 86_400_000
  return start.year === now.year && start.month === now.month
}

export const filterCourses = (courses: OfflineCourse[], { stationId, text, range }: CourseFilter) =>
  courses.filter(
    (course) =>
      (!stationId || course.stationId === stationId) &&
      (course.title.includes(text) || Boolean(course.teacher?.name?.includes(text))) &&
      liesIn(range, course.startTime),
  )
