import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { OfflineCourse, OfflineEvent } from './offlineRecords'
import { filterCourses } from './visit/pages/courses/courseFilter'
import { getEventDisplayStatus } from './visit/pages/event/eventState'
import { formatCourseTime, getCourseDisplayStatus } from './vocabulary'

beforeEach(() => void vi.setSystemTime('2026-03-05T12:00:00'))
afterEach(() => vi.useRealTimers())

const evening = { title: '夜读', startTime: '2026-03-05T19:00:00', endTime: '2026-03-05T21:00:00' }
const course = (more: Partial<OfflineCourse>) =>
  ({ ...evening, status: 'PUBLISHED', auditStatus: 'APPROVED', maxStudents: 12, ...more }) as OfflineCourse
const full = { _count: { registrations: 12 } }

test.each<[Partial<OfflineCourse>, string]>([
  [{ status: 'CANCELLED', auditStatus: 'PENDING' }, 'cancelled'],
  [{ auditStatus: 'PENDING' }, 'draft'],
  [{ ...full, startTime: '2026-03-05T09:00:00', endTime: '2026-03-05T11:00:00' }, 'ended'],
  [{ ...full, startTime: '2026-03-05T12:00:00' }, 'ongoing'],
  [full, 'full'],
  [{ maxStudents: 0 }, 'full'],
  [{ _count: { registrations: 11 }, startTime: '' }, 'enrolling'],
])('a course with %o is %s', (more, status) => {
  expect(getCourseDisplayStatus(course(more))).toBe(status)
})

test('an event without a number of seats is never full', () => {
  const event = (maxAttendees: number) =>
    ({ ...evening, ...full, status: 'PUBLISHED', maxAttendees }) as OfflineEvent
  expect([0, 12].map((seats) => getEventDisplayStatus(event(seats)))).toEqual(['enrolling', 'full'])
})

test.each([
  [evening, '3月5日(四) 19:00–21:00'],
  [{ ...evening, endTime: '2026-03-06T09:30:00' }, '3月5日(四) 19:00–3月6日 09:30'],
  [{ ...evening, startTime: 'soon' }, ''],
])('the time of %o', (times, text) => {
  expect(formatCourseTime(times)).toBe(text)
})

test.each([
  ['2026-03-05T09:00:00', ['today', 'month']],
  ['2026-03-12T11:00:00', ['week', 'month']],
  ['2026-03-13T12:00:00', ['month']],
  ['2027-03-05T19:00:00', []],
])('a course on %s is found under %o', (startTime, found) => {
  const ranges = (['today', 'week', 'month'] as const).filter(
    (range) => filterCourses([course({ startTime })], { stationId: '', text: '', range }).length,
  )
  expect(ranges).toEqual(found)
})
