import { listIn } from '@/core/server/listIn'

interface Enrolment {
  course: { id?: string; title?: string; cover?: string; user?: { nickname?: string } | null } | null
}
interface PlanEntry {
  id: string
  courseId: string
  totalLessons: number
  completedLessons: number
}
interface RecentStudy {
  courseId: string
  course: { id?: string } | null
  chapter: { title?: string } | null
  updatedAt: string
}

export interface MyCourse {
  id: string
  title: string
  cover: string
  instructor: string
  totalLessons: number
  completedLessons: number
  progressPercent: number
  status: 'learning' | 'completed'
  lastStudyAt?: string
  lastLesson?: string
}

export interface CourseProgress {
  courses: MyCourse[]
  streak: number
  learningCount: number
  completedCount: number
}

/** From the answers about one's courses, the study plan and the dashboard; the last two may be missing. */
export function joinCourseProgress(enrolments: unknown, plan: unknown, dashboard: unknown): CourseProgress {
  const planned = new Map(
    listIn<PlanEntry>(plan, 'courses').map((one) => [String(one.courseId ?? one.id), one]),
  )
  const recent = listIn<RecentStudy>(dashboard, 'recentProgress')
  const courses: MyCourse[] = []
  for (const { course } of listIn<Enrolment>(enrolments, 'courses')) {
    const id = String(course?.id ?? '')
    if (!course || !id || courses.some((known) => known.id === id)) continue
    const total = Number(planned.get(id)?.totalLessons) || 0
    const done = Number(planned.get(id)?.completedLessons) || 0
    const last = recent.find((one) => String(one.course?.id ?? one.courseId) === id)
    courses.push({
      id,
      title: course.title ?? '',
      cover: course.cover ?? '',
      instructor: course.user?.nickname ?? '',
      totalLessons: total,
      completedLessons: done,
      progressPercent: total && Math.min(100, Math.round((done / total) * 100)),
      status: total > 0 && done >= total ? 'completed' : 'learning',
      lastStudyAt: last?.updatedAt,
      lastLesson: last?.chapter?.title,
    })
  }
  const completedCount = courses.filter(({ status }) => status === 'completed').length
  return {
    courses,
    streak: Number(Object(plan).streak) || 0,
    learningCount: courses.length - completedCount,
    completedCount,
  }
}
