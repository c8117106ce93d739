import { describePerson, needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { later } from '@server/base/later'
import { notify } from '@server/base/notify'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep, newestFirst } from '@server/base/records'
import { needAccess } from '@server/courses/catalogue/access'
import { type Course, type Lesson, needCourse, needLesson } from '@server/courses/catalogue/courses'
import { Hono } from 'hono'
import { quoteTitle } from '@/core/format'
import { markAnswer } from './marking'

interface Work {
  id: string
  userId: string
  chapterId: string
  answer: string
  images: string[]
  score?: number
  feedback?: string
  createdAt: string
}

const leastLength = 100
const mostImages = 9

const firstAnswer =
  '从前以为不争就是退让。读到“水善利万物而不争”，才留意到“不争”前面还有“利万物”三个字：水是先把事做了，然后才不居功。比如上月同事接手我做了一半的方案，我把材料理好交过去，心里却盼着有人提我一句，这便还是争。不过，该说明的事实若也不说，算不算另一种失职？这一点我还没有想透。'

const works = keep((): Work[] => [
  {
    id: 'work-1',
    userId: readerId,
    chapterId: '1011-2',
    answer: firstAnswer,
    images: [],
    ...markAnswer(firstAnswer, 0),
    createdAt: daysAgo(10),
  },
])

const listWorks = ({ lessons }: Course) =>
  works.records.filter(({ chapterId }) => lessons.some(({ id }) => id === chapterId))

/** Of the marked homework; undefined when there is none. */
export function averageScore(userId: string, course: Course): number | undefined {
  const scores = listWorks(course).flatMap((work) => (work.userId === userId ? (work.score ?? []) : []))
  return scores.length ? Math.round(scores.reduce((sum, score) => sum + score) / scores.length) : undefined
}

function describeWork({ answer, images, ...work }: Work) {
  const { course, lesson } = needLesson(work.chapterId, work.userId)
  return {
    ...work,
    content: [answer, ...images.map((address) => `![作业图片](${address})`)].join('\n'),
    user: describePerson(work.userId),
    chapter: { title: lesson.title },
    course: { title: course.title },
  }
}

const mayRead = (userId: string, work: Work, course: Course) =>
  [work.userId, course.teacherId].includes(userId)

function readImages(sent: unknown): string[] {
  const images = Array.isArray(sent) ? sent.map(readText) : []
  if (images.length > mostImages) throw new Refusal(`最多上传 ${mostImages} 张图片`)
  if (!images.every((address) => /^https?:\/\/[^\s)]+$/.test(address)))
    throw new Refusal('作业图片无效，请重新上传')
  return images
}

function markLater(work: Work, course: Course, lesson: Lesson) {
  later(`批改${quoteTitle(course.title)}的作业`, () => {
    Object.assign(work, markAnswer(work.answer, work.images.length))
    notify(work.userId, {
      type: 'SYSTEM',
      title: `作业已批改：${lesson.title}`,
      content: `${work.score} 分。${work.feedback}`,
      targetType: 'HOMEWORK',
      targetId: work.id,
    })
  })
}

export const routes = new Hono()

routes.post('/courses/chapters/:id/works', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const { course, lesson } = needLesson(c.req.param('id'), user.id)
  needAccess(user, course, '购买课程后才能提交作业')
  const answer = readText(body.content)
  if (answer.length < leastLength) throw new Refusal(`作答不能少于 ${leastLength} 字`)
  const images = readImages(body.images)

  // The same again is somebody who has not heard that it arrived.
  const known = works.records.find(
    (work) =>
      work.userId === user.id &&
      work.chapterId === lesson.id &&
      work.answer === answer &&
      String(work.images) === String(images),
  )
  if (known) return c.json(success(describeWork(known)))

  const work = {
    id: crypto.randomUUID(),
    userId: user.id,
    chapterId: lesson.id,
    answer,
    images,
    createdAt: daysAgo(0),
  }
  works.records.push(work)
  markLater(work, course, lesson)
  return c.json(success(describeWork(work)))
})

routes.get('/courses/works/:id', (c) => {
  const user = needUser(c)
  const work = works.records.find(({ id }) => id === c.req.param('id'))
  if (!work || !mayRead(user.id, work, needLesson(work.chapterId, user.id).course))
    throw new Refusal('作业不存在', 404, 404)
  return c.json(success(describeWork(work)))
})

routes.get('/courses/:id/works', (c) => {
  const user = needUser(c)
  const course = needCourse(c.req.param('id'), user.id)
  const readable = listWorks(course).filter((work) => mayRead(user.id, work, course))
  return c.json(success(readable.sort(newestFirst).map(describeWork)))
})

addPersonalData('learning', 'homework', ownRecords(works, ['feedback']))
