import { percentOf } from '@/courses/catalogue/lesson'
import type { PlannedCourse, StudyPlan } from '@/courses/catalogue/study'

const isCompleted = ({ totalLessons, completedLessons }: PlannedCourse) =>
  totalLessons > 0 && completedLessons >= totalLessons

export function summarizePlan({ courses, streak }: Pick<StudyPlan, 'courses' | 'streak'>) {
  const completed = courses.filter(isCompleted)
  const inProgress = courses
    .filter((course) => !isCompleted(course))
    .sort((one, other) => one.order - other.order)
    .map((course) => ({
      ...course,
      percent: percentOf(course.completedLessons, course.totalLessons),
      lessonNumber: Math.min(course.completedLessons + 1, course.totalLessons || 1),
    }))
  const lessonsLearnt = courses.reduce((sum, { completedLessons }) => sum + completedLessons, 0)
  const figures = [
    { label: '连续学习', value: `${streak} 天` },
    { label: '已学课时', value: `${lessonsLearnt} 节` },
    { label: '已完成', value: `${completed.length} 门` },
  ]
  return { figures, inProgress, completed }
}
