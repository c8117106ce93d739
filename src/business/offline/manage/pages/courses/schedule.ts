import type { StationCalendarEntry } from '@/business/offline/ownerRecords'
import { formatClockTime } from '@/core/format'

const listed = { label: '已上架', tone: 'success' }

export const calendarEntryStatusLabels: Record<string, { label: string; tone?: string }> = {
  DRAFT: { label: '草稿' },
  PUBLISHED: listed,
  APPROVED: listed,
  CONFIRMED: { label: '已确认', tone: 'success' },
  PENDING: { label: '审核中', tone: 'info' },
  FINISHED: { label: '已结束' },
  CANCELLED: { label: '已取消', tone: 'danger' },
  REJECTED: { label: '已驳回', tone: 'danger' },
}

const kinds: Record<string, { label: string; icon: string; tone: string }> = {
  course: { label: '课程', icon: 'graduation-cap', tone: 'brand' },
  event: { label: '活动', icon: 'sparkles', tone: 'gold' },
}

export const getEntryKind = (kind: string) =>
  kinds[kind] ?? { label: '讲师预约', icon: 'users', tone: 'plain' }

export function formatEntryHours({ startTime = '', endTime = '' }: StationCalendarEntry): string {
  const [start, end] = [formatClockTime(startTime), formatClockTime(endTime)]
  if (!start) return '全天'
  return end ? `${start}–${end}` : start
}

export const firstCourseHint = '排课是经营的第一步：新建课程并设置时间后，学员即可在驿站页看到并报名'
