import { activityApi } from '@/account/activity/activityApi'
import type { MyCourse } from '@/account/activity/myCourses'
import { formatMonthDay } from '@/core/format'
import { navigate } from '@/core/navigation/navigation'
import { usePageContent } from '@/core/page/usePageContent'
import { path } from '@/core/server/path'

export const useMyCourses = () =>
  usePageContent(activityApi.getMyCourses, undefined, {
    needsAccount: true,
    isEmpty: ({ courses }) => !courses.length,
  })

/** By the time that has passed, not by the calendar. */
export function formatStudyDate(time: string): string {
  const days = Math.max(0, Math.floor((Date.now() - Date.parse(time)) / 86_400_000))
  return days < 7 ? (['今天', '昨天'][days] ?? `${days}天前`) : formatMonthDay(time)
}

export const listRecentCourses = (courses: MyCourse[]) =>
  courses
    .flatMap(({ lastStudyAt, ...course }) => (lastStudyAt ? { ...course, lastStudyAt } : []))
    .sort((one, other) => Date.parse(other.lastStudyAt) - Date.parse(one.lastStudyAt))
    .slice(0, 5)

export const openPlayer = ({ id }: MyCourse) => navigate(path`/courses/${id}/player`)
