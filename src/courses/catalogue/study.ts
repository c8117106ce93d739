import { type Sent, toNumber } from '@/core/server/sent'
import { type CourseDetail, toCourseDetail } from './course'
import { type CourseLesson, listCompletedIds, percentOf, toCourseLesson } from './lesson'
import type { CourseQuestion } from './question'
import type { ServerCourse, ServerLesson, ServerProgress } from './serverCourse'

export interface CourseCertificate {
  id: string
  courseId: string
  courseName: string
  studentName: string
  /** As the server sends it. */
  completedAt: string
  certificateNo: string
  instructor: string
  totalHours: number
  score?: number
}

export interface PlannedCourse {
  id: string
  courseId: string
  title: string
  cover: string
  totalLessons: number
  completedLessons: number
  scheduledDays: number[]
  order: number
}

export interface StudyPlan {
  goal: { daysPerWeek: number; minutesPerDay: number }
  courses: PlannedCourse[]
  streak: number
  checkInLevels: number[]
}

export type ServerStudyPlan = Sent<Omit<StudyPlan, 'courses'> & { courses: Sent<PlannedCourse>[] }>

/** Everything that a learning view needs at once. */
export interface CourseLearnData {
  course: Pick<CourseDetail, 'id' | 'title' | 'cover' | 'instructor'> & {
    totalLessons: number
    totalDuration: number
  }
  progress: {
    courseId: string
    completedLessons: string[]
    totalLessons: number
    progressPercent: number
    lastLesson: { id: string; chapterId: string; title: string }
  }
  chapters: CourseLesson[]
  questions: CourseQuestion[]
}

export const toCourseCertificate = (raw: Sent<CourseCertificate>): CourseCertificate => ({
  id: raw.id || '',
  courseId: raw.courseId || '',
  courseName: raw.courseName || '',
  studentName: raw.studentName || '',
  completedAt: raw.completedAt || '',
  certificateNo: raw.certificateNo || '',
  instructor: raw.instructor || '',
  totalHours: toNumber(raw.totalHours),
  score: raw.score === undefined || raw.score === null ? undefined : toNumber(raw.score),
})

export const toStudyPlan = (raw: ServerStudyPlan): StudyPlan => ({
  goal: raw.goal ?? { daysPerWeek: 5, minutesPerDay: 30 },
  courses: (raw.courses ?? []).map((course) => ({
    id: course.id || '',
    courseId: course.courseId || '',
    title: course.title || '',
    cover: course.cover || '',
    totalLessons: toNumber(course.totalLessons),
    completedLessons: toNumber(course.completedLessons),
    scheduledDays: course.scheduledDays ?? [],
    order: toNumber(course.order),
  })),
  streak: toNumber(raw.streak),
  checkInLevels: raw.checkInLevels ?? [],
})

export function toLearnData(
  raw: ServerCourse,
  lessons: ServerLesson[],
  progress: ServerProgress[],
  questions: CourseQuestion[],
): CourseLearnData {
  const { id, title, cover, instructor } = toCourseDetail(raw)
  const chapters = lessons.map((lesson) => toCourseLesson(lesson, progress))
  const totalLessons = chapters.length
  const totalDuration = chapters.reduce((sum, { duration }) => sum + duration, 0)
  const completedLessons = listCompletedIds(progress)
  const timeOf = ({ updatedAt }: ServerProgress) => Date.parse(updatedAt ?? '') || 0
  const latest = [...progress].sort((one, other) => timeOf(other) - timeOf(one)).at(0)
  const last = chapters.find((chapter) => chapter.id === latest?.chapterId) ?? chapters.at(0)
  return {
    course: { id, title, cover, instructor, totalLessons, totalDuration },
    progress: {
      courseId: id,
      completedLessons,
      totalLessons,
      progressPercent: percentOf(completedLessons.length, totalLessons),
      lastLesson: { id: last?.id ?? '', chapterId: last?.id ?? '', title: last?.title ?? '' },
    },
    chapters,
    questions,
  }
}
