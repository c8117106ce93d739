import { type Account, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText, readTexts, readWhole, readWords } from '@server/base/readBody'
import { daysAgo, newestFirst } from '@server/base/records'
import { toTarget } from '@server/catalogue/catalogue'
import { listMembershipsOf, needRole } from '@server/circles/browse/memberships'
import { waitForAudit } from '@server/content/audits'
import { type Course, courses, courseTypes, firstCourseId } from '@server/courses/catalogue/courses'
import { describeCourse } from '@server/courses/catalogue/describeCourse'
import { Hono } from 'hono'
import { publisherRoles } from '@/circles/browse/roles'
import { readMoney, roundPrice } from '@/core/format'
import { findCertified } from './certifications'

/** A course that is kept to a circle and names none goes to the teacher's own. Without one, only its link leads to it. */
function readCircleId(body: Record<string, unknown>, teacher: Account): string | undefined {
  const named = readText(body.circleId)
  if (named) return needRole(named, teacher.id, publisherRoles).circleId
  if (body.visibility === 'PLATFORM') return undefined
  return listMembershipsOf(teacher.id).find(({ role }) => role === 'OWNER')?.circleId
}

function readNewCourse(body: Record<string, unknown>, teacher: Account, id: string): Course {
  const type = courseTypes.find((known) => known === body.type)
  if (!type) throw new Refusal('请选择课程类型')
  const price = readMoney(body.price ?? 0)
  if (price === undefined || price > 99_999) throw new Refusal('售价须在 0 至 99999 元之间')
  const validityDays = readWhole(body.validityDays ?? 0, 0, 3650)
  if (validityDays === undefined) throw new Refusal('有效期最长为 3650 天')
  return {
    id,
    title: readWords(body.title, '课程标题', 50),
    intro: readText(body.intro),
    description: '',
    cover: readText(body.cover),
    detailImages: readTexts(body.detailImages),
    type,
    teacherId: teacher.id,
    circleId: readCircleId(body, teacher),
    categoryLevel1: readText(body.categoryLevel1),
    price: roundPrice(price),
    memberFree: false,
    validityDays,
    visibility: body.visibility === 'PLATFORM' ? 'PLATFORM' : 'CIRCLE_ONLY',
    auditStatus: 'PENDING',
    studentCount: 0,
    // No page of the app adds a lesson.
    lessons: [{ id: `${id}-1`, title: '开篇：这门课怎样学', duration: 180, freeTrial: true }],
    createdAt: daysAgo(0),
  }
}

/** What is published from inside a circle, for that circle alone, needs no review. */
const isForNamedCircle = (body: Record<string, unknown>) =>
  Boolean(readText(body.circleId)) && body.visibility !== 'PLATFORM'

const tenMinutes = 10 / 1440
const isJustShelved = ({ circleId, createdAt }: Course, body: Record<string, unknown>) =>
  isForNamedCircle(body) && circleId === body.circleId && createdAt > daysAgo(tenMinutes)

export const listCoursesBy = (userId: string) =>
  courses.records.filter(({ teacherId }) => teacherId === userId).sort(newestFirst)

export const routes = new Hono()

routes.get('/courses/created', (c) => {
  const { items, ...pagination } = cutPage(c, listCoursesBy(needUser(c).id))
  return c.json({ ...success(items.map(describeCourse)), pagination })
})

routes.post('/courses', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  if (!findCertified(user.id)) throw new Refusal('请先通过讲师认证', 403, 403)

  // The same title again, while it waits or has just been made, is the same course: sent after a lost answer, or corrected.
  const earlier = listCoursesBy(user.id).find(
    (course) =>
      course.title === readText(body.title) &&
      (course.auditStatus === 'PENDING' || isJustShelved(course, body)),
  )
  const sent = readNewCourse(body, user, earlier?.id ?? String(firstCourseId + courses.records.length))
  const course = earlier ? Object.assign(earlier, sent) : sent
  if (!earlier) courses.records.unshift(course)
  if (isForNamedCircle(body)) course.auditStatus = 'APPROVED'
  else
    waitForAudit({
      id: `course-${course.id}`,
      title: `课程「${course.title}」`,
      userId: user.id,
      approve: () => (course.auditStatus = 'APPROVED'),
      refuse: () => (course.auditStatus = 'REJECTED'),
      ...toTarget('course', course.id),
    })
  return c.json(success(describeCourse(course)))
})
