import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody } from '@server/base/readBody'
import { needAccess } from '@server/courses/catalogue/access'
import { type Course, type Lesson, needCourse, needLesson } from '@server/courses/catalogue/courses'
import { Hono } from 'hono'
import { sampleSeconds, signMediaAddress } from './media'
import { isTextCourse, openLesson, resourceVersionOf } from './openLesson'
import { describeProgress, progressOf, recordProgress } from './progress'

async function describeMatter(userId: string, course: Course, lesson: Lesson) {
  if (!isTextCourse(course)) return { mediaUrl: signMediaAddress(userId, lesson.id), duration: sampleSeconds }
  const { writeLesson } = await import('./lessonTexts')
  return { content: writeLesson(course, lesson), duration: lesson.duration }
}

const isBetween = (value: unknown, least: number, most: number): value is number =>
  typeof value === 'number' && value >= least && value <= most

export const routes = new Hono()

routes.get('/courses/chapters/:id/content', async (c) => {
  const user = needUser(c)
  const { course, lesson } = openLesson(user, c.req.param('id'))
  return c.json(
    success({
      id: lesson.id,
      title: lesson.title,
      courseId: course.id,
      courseTitle: course.title,
      courseType: course.type,
      ...(await describeMatter(user.id, course, lesson)),
      resourceVersion: resourceVersionOf(lesson),
      progressSnapshot: describeProgress(progressOf(user.id, lesson.id)),
    }),
  )
})

routes.put('/courses/chapters/:id/progress', async (c) => {
  const user = needUser(c)
  const { resourceVersion, expectedRevision, positionSeconds, progress } = await readBody(c)
  const { course, lesson } = needLesson(c.req.param('id'), user.id)
  needAccess(user, course)
  if (!isBetween(positionSeconds, 0, 86_400) || !isBetween(progress, 0, 100))
    throw new Refusal('学习进度无效')
  if (resourceVersion !== resourceVersionOf(lesson)) throw new Refusal('课程内容已更新，请重新加载', 409, 409)
  if (expectedRevision !== progressOf(user.id, lesson.id).revision)
    throw new Refusal('学习进度已在别处更新', 409, 409)
  const saved = recordProgress(user.id, lesson.id, {
    resourceVersion: resourceVersionOf(lesson),
    positionSeconds: Math.floor(positionSeconds),
    progress,
  })
  return c.json(success({ success: true, chapterId: lesson.id, ...describeProgress(saved) }))
})

routes.get('/courses/:id/progress', (c) => {
  const user = needUser(c)
  const { lessons } = needCourse(c.req.param('id'), user.id)
  const entries = lessons.map(({ id }) => ({ chapterId: id, ...describeProgress(progressOf(user.id, id)) }))
  return c.json(success(entries.filter(({ revision }) => revision > 0)))
})
