import { currentUser } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { daysAgo, keep } from '@server/base/records'
import { hasRight } from '@server/base/rights'
import { findMember } from '@server/circles/browse/memberships'
import type { Context } from 'hono'
import { descriptions } from './descriptions'
import { type Outline, outlines } from './outlines'

export const courseTypes = ['VIDEO', 'AUDIO', 'TEXT', 'EBOOK', 'COMBO'] as const

/** What the app's calls name a chapter. */
export interface Lesson {
  id: string
  title: string
  /** Seconds. */
  duration: number
  freeTrial: boolean
}

export interface Course {
  id: string
  title: string
  intro: string
  /** Only the detail has it, after the intro. */
  description: string
  cover: string
  detailImages: string[]
  type: (typeof courseTypes)[number]
  teacherId: string
  circleId?: string
  categoryLevel1: string
  /** Yuan; 0 is free. */
  price: number
  originalPrice?: number
  memberFree: boolean
  /** How long a purchase lasts; 0 is for good. */
  validityDays: number
  visibility: 'PLATFORM' | 'CIRCLE_ONLY'
  auditStatus: 'PENDING' | 'APPROVED' | 'REJECTED'
  /** Those who came before the server started: see `countStudents`. */
  studentCount: number
  /** What a feed says about it. */
  reason?: string
  lessons: Lesson[]
  createdAt: string
}

export const firstCourseId = 1001

/** The circle that offers each of these courses. */
const circleIds: Record<string, string> = {
  1001: '101',
  1002: '103',
  1003: '106',
  1005: '109',
  1006: '105',
  1007: '107',
  1008: '104',
  1013: '102',
  1014: '108',
  1017: '103',
}

function makeCourse({ lessons, ...outline }: Outline, index: number): Course {
  const id = String(firstCourseId + index)
  return {
    id,
    description: descriptions[id] ?? '',
    circleId: circleIds[id],
    cover: '',
    detailImages: [],
    type: 'VIDEO',
    memberFree: false,
    validityDays: 0,
    visibility: 'PLATFORM',
    auditStatus: 'APPROVED',
    ...outline,
    lessons: lessons.map(([title, minutes], position) => ({
      id: `${id}-${position + 1}`,
      title,
      duration: minutes * 60,
      freeTrial: position === 0,
    })),
    createdAt: daysAgo(30 + (outlines.length - index) * 9),
  }
}

export const courses = keep((): Course[] => outlines.map(makeCourse))

export const findCourse = (courseId: string) => courses.records.find(({ id }) => id === courseId)

/** Whether lists, feeds and search show it. */
export const isListed = ({ auditStatus, visibility }: Course) =>
  auditStatus === 'APPROVED' && visibility === 'PLATFORM'

/** What is kept to a circle is for its members, and stays with those who have bought it. */
export const isOpenTo = ({ id, visibility, circleId, teacherId }: Course, userId = ''): boolean =>
  visibility === 'PLATFORM' ||
  !circleId ||
  teacherId === userId ||
  Boolean(findMember(circleId, userId)) ||
  hasRight(userId, 'COURSE', id)

/** Until it is approved, a course exists only for its teacher. */
export function needCourse(courseId: string, userId: string | undefined): Course {
  const course = findCourse(courseId)
  if (!course || (course.auditStatus !== 'APPROVED' && course.teacherId !== userId))
    throw new Refusal('课程不存在或已下架', 404, 404)
  if (!isOpenTo(course, userId)) throw new Refusal('这门课程仅对圈内成员开放', 403, 403)
  return course
}

/** The course that the address of a call names as `:id`. */
export const readCourse = (c: Context) => needCourse(c.req.param('id') ?? '', currentUser(c)?.id)

export function needLesson(lessonId: string, userId: string | undefined): { course: Course; lesson: Lesson } {
  for (const { id, lessons } of courses.records) {
    const lesson = lessons.find((one) => one.id === lessonId)
    if (lesson) return { course: needCourse(id, userId), lesson }
  }
  throw new Refusal('课时不存在或已下架', 404, 404)
}
