import { type Account, describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { seededRandom } from '@server/base/seededRandom'
import { hasAccess, listEnrolledCourses } from '@server/courses/catalogue/access'
import { type Course, courses, needCourse } from '@server/courses/catalogue/courses'
import { Hono } from 'hono'
import { averageScore } from './homework'
import { listCompletionTimes, measureStreaks, progressOf } from './progress'

/** Empty for a course that has not been begun. */
const lastStudied = (userId: string, { lessons }: Course) =>
  lessons
    .map(({ id }) => progressOf(userId, id).updatedAt ?? '')
    .sort()
    .at(-1) ?? ''

/** What has been joined, or begun without joining, as a member may. The one that was studied last comes first. */
function listStudiedCourses(user: Account): Course[] {
  const begun = courses.records.filter((course) => lastStudied(user.id, course) && hasAccess(user, course))
  return [...new Set([...listEnrolledCourses(user.id), ...begun])].sort((one, other) =>
    lastStudied(user.id, other).localeCompare(lastStudied(user.id, one)),
  )
}

/** A class hour has 45 minutes. */
const countClassHours = ({ lessons }: Course) =>
  Math.max(1, Math.round(lessons.reduce((sum, { duration }) => sum + duration, 0) / (45 * 60)))

export const routes = new Hono()

routes.get('/courses/study-plan', (c) => {
  const user = needUser(c)
  const planned = listStudiedCourses(user).map((course, order) => ({
    id: `plan-${course.id}`,
    courseId: course.id,
    title: course.title,
    cover: course.cover,
    totalLessons: course.lessons.length,
    completedLessons: listCompletionTimes(user.id, course).length,
    order,
  }))
  return c.json(success({ courses: planned, streak: measureStreaks(user.id).current }))
})

routes.get('/courses/dashboard', (c) => {
  const user = needUser(c)
  const recentProgress = listStudiedCourses(user).flatMap((course) => {
    const updatedAt = lastStudied(user.id, course)
    const lesson = course.lessons.find(({ id }) => progressOf(user.id, id).updatedAt === updatedAt)
    return lesson ? { courseId: course.id, chapter: { title: lesson.title }, updatedAt } : []
  })
  return c.json(success({ recentProgress }))
})

routes.get('/courses/:id/certificate', (c) => {
  const user = needUser(c)
  const course = needCourse(c.req.param('id'), user.id)
  const times = listCompletionTimes(user.id, course)
  const completedAt = times.at(-1)
  if (!completedAt || times.length < course.lessons.length) throw new Refusal('学完全部课时后即可领取证书')
  const serial = String(seededRandom(user.id + course.id)(999_999)).padStart(6, '0')
  return c.json(
    success({
      id: `certificate-${course.id}-${user.id}`,
      courseId: course.id,
      courseName: course.title,
      studentName: user.nickname,
      completedAt: toBeijingDate(completedAt),
      certificateNo: `MD${toBeijingDate(completedAt).replaceAll('-', '')}${serial}`,
      instructor: describePerson(course.teacherId).nickname,
      totalHours: countClassHours(course),
      score: averageScore(user.id, course),
    }),
  )
})
