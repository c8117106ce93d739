import type { OfflineCourse, OfflineCourseRegistration } from '@/business/offline/offlineRecords'
import { formatCourseTime } from '@/business/offline/vocabulary'
import { formatDateTime, formatMonthDay } from '@/core/format'

export type Roster = OfflineCourseRegistration[]

export const arrivalLabels = { REGISTERED: '未到店', SIGNED_IN: '已到店', CANCELLED: '已取消' }

export const nameOf = (registration?: OfflineCourseRegistration) => registration?.user?.nickname || '学员'

export function countArrivals(roster: Roster) {
  const arrived = roster.filter(({ status }) => status === 'SIGNED_IN').length
  const expected = roster.filter(({ status }) => status !== 'CANCELLED').length
  return { arrived, expected, share: expected ? arrived / expected : 0 }
}

export function formatRegistrationLine({ createdAt, status }: OfflineCourseRegistration): string {
  const day = formatMonthDay(createdAt)
  if (day) return `${day}报名`
  return status === 'CANCELLED' ? '已取消' : '已报名'
}

/** Learners choose their own names, and a spreadsheet would run one that begins like a formula. */
function toCell(value: string | number): string {
  const text = String(value)
    .replace(/[\r\n]+/g, ' ')
    .trim()
  return `"${text.replace(/^[=+\-@]/, "'$&").replaceAll('"', '""')}"`
}

export function writeRosterCsv(course: OfflineCourse, roster: Roster): string {
  const header = ['序号', '学员昵称', '报名状态', '报名时间', '到店时间', '课程', '场次', '地点']
  const rows = roster.map((registration, index) => [
    index + 1,
    nameOf(registration),
    arrivalLabels[registration.status] ?? registration.status,
    formatDateTime(registration.createdAt),
    formatDateTime(registration.signedAt),
    course.title,
    formatCourseTime(course),
    course.location || '本驿站',
  ])
  return [header, ...rows].map((cells) => cells.map(toCell).join(',')).join('\r\n')
}
