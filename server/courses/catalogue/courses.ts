import { Refusal } from '@server/base/answers'
import { daysAgo, keep } from '@server/base/records'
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

function makeCourse({ lessons, ...outline }: Outline, index: number): Course {
  const id = String(firstCourseId + index)
  return {
    id,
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
    createdAt: daysAgo(40 + index * 9),
  }
}

export const courses = keep((): Course[] => outlines.map(makeCourse))

export const findCourse = (courseId: string) => courses.records.find(({ id }) => id === courseId)

/** Whether lists, feeds and search show it. */
export const isListed = ({ auditStatus, visibility }: Course) =>
  auditStatus === 'APPROVED' && visibility === 'PLATFORM'

/** Until it is approved, a course exists only for its teacher. */
export function needCourse(courseId: string, userId: string | undefined): Course {
  const course = findCourse(courseId)
  if (!course || (course.auditStatus !== 'APPROVED' && course.teacherId !== userId))
    throw new Refusal('课程不存在或已下架', 404, 404)
  return course
}

export function needLesson(lessonId: string, userId: string | undefined): { course: Course; lesson: Lesson } {
  for (const { id, lessons } of courses.records) {
    const lesson = lessons.find((one) => one.id === lessonId)
    if (lesson) return { course: needCourse(id, userId), lesson }
  }
  throw new Refusal('课时不存在或已下架', 404, 404)
}
