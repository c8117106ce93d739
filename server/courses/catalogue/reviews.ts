import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { fellows } from '@server/base/fellows'
import { notify } from '@server/base/notify'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readWhole, readWords } from '@server/base/readBody'
import { daysAgo, keep, newestFirst } from '@server/base/records'
import { Hono } from 'hono'
import { needAccess } from './access'
import { findCourse, readCourse } from './courses'
import { firstReviews } from './firstReviews'

export interface CourseReview {
  id: string
  courseId: string
  userId: string
  rating: number
  content: string
  reply: string
  createdAt: string
}

export const courseReviews = keep((): CourseReview[] =>
  Object.entries(firstReviews).flatMap(([courseId, given]) =>
    given.map(([rating, content, reply = ''], place) => ({
      id: `review-${courseId}-${place + 1}`,
      courseId,
      userId: fellows[(Number(courseId) * 3 + place) % fellows.length].id,
      rating,
      content,
      reply,
      createdAt: daysAgo(2 + place * 8),
    })),
  ),
)

export const listReviews = (courseId: string) =>
  courseReviews.records.filter((review) => review.courseId === courseId).sort(newestFirst)

export function sumUp(reviews: CourseReview[]) {
  const stars = reviews.reduce((sum, { rating }) => sum + rating, 0)
  return { avgRating: stars && Math.round((stars / reviews.length) * 10) / 10, reviewCount: reviews.length }
}

const findOwn = (courseId: string, userId: string) =>
  listReviews(courseId).find((one) => one.userId === userId)

const describeReview = ({ userId, ...review }: CourseReview) => ({ ...review, user: describePerson(userId) })

export const routes = new Hono()

routes.get('/courses/:id/rating', (c) => c.json(success(sumUp(listReviews(readCourse(c).id)))))

routes.get('/courses/:id/reviews', (c) => {
  const { items, ...page } = cutPage(c, listReviews(readCourse(c).id))
  return c.json(success({ ...page, reviews: items.map(describeReview) }))
})

routes.get('/courses/:id/reviews/my', (c) =>
  c.json(success({ hasReviewed: Boolean(findOwn(readCourse(c).id, needUser(c).id)) })),
)

routes.post('/courses/:id/reviews', async (c) => {
  const [user, course, body] = [needUser(c), readCourse(c), await readBody(c)]
  if (course.teacherId === user.id) throw new Refusal('不能评价自己的课程', 403, 403)
  needAccess(user, course, '购买课程后才能评价')
  const rating = readWhole(body.rating, 1, 5)
  if (!rating) throw new Refusal('请选择 1 至 5 星')
  const content = readWords(body.content, '评价内容', 500)

  // The same words again come from an app that has not heard the first answer.
  const own = findOwn(course.id, user.id)
  if (own && (own.content !== content || own.rating !== rating)) throw new Refusal('你已评价过这门课程')
  if (own) return c.json(success(describeReview(own)))

  const review = {
    id: crypto.randomUUID(),
    courseId: course.id,
    userId: user.id,
    rating,
    content,
    reply: '',
    createdAt: daysAgo(0),
  }
  courseReviews.records.unshift(review)
  notify(course.teacherId, {
    type: 'COMMENT',
    title: `${user.nickname}评价了「${course.title}」`,
    content,
    fromUserId: user.id,
    targetType: 'COURSE_REVIEW_DESK',
    targetId: course.id,
  })
  return c.json(success(describeReview(review)))
})

routes.put('/courses/reviews/:id/reply', async (c) => {
  const user = needUser(c)
  const review = courseReviews.records.find(({ id }) => id === c.req.param('id'))
  if (!review) throw new Refusal('评价不存在或已删除', 404, 404)
  if (findCourse(review.courseId)?.teacherId !== user.id)
    throw new Refusal('只有本课讲师可以回复评价', 403, 403)
  review.reply = readWords((await readBody(c)).reply, '回复内容', 500)
  notify(review.userId, {
    id: `reply-${review.id}`,
    type: 'COMMENT',
    title: `${user.nickname}回复了你的评价`,
    content: review.reply,
    fromUserId: user.id,
    targetType: 'COURSE_REVIEW',
    targetId: review.courseId,
  })
  return c.json(success(describeReview(review)))
})

addPersonalData('comments', 'courseReviews', ownRecords(courseReviews, ['reply']))
