import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { fellows } from '@server/base/fellows'
import { later } from '@server/base/later'
import { notify } from '@server/base/notify'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText, readWords } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { Hono } from 'hono'
import { findFirstHelp } from '@/content/chat/firstHelp'
import { needAccess } from './access'
import { answerFromCourse } from './assistant'
import { type Course, readCourse } from './courses'

interface Question {
  id: string
  courseId: string
  chapterId?: string
  userId: string
  question: string
  answer: string
  createdAt: string
}

const firstQuestions: [lessonId: string, question: string, answer?: string][] = [
  ['1001-4', '正官和七杀都是克我的，只差阴阳，为什么讲起来差那么多？'],
  [
    '1001-2',
    '立春当天出生，年柱算哪一年？',
    '看交节的时刻，不看日子。生在交节之前算上一年、丑月，之后算新的一年、寅月。',
  ],
  [
    '1001-3',
    '地支藏干一定要背吗？',
    '要背，但有窍门：子卯酉各藏一干，午亥各藏两干，其余都藏三干。先记本气，再记其余。',
  ],
  ['1002-1', '“不亦说乎”的“说”为什么读 yuè？', '“说”是“悦”的古字。先秦多写作“说”，后来才分出从心的“悦”。'],
  [
    '1003-1',
    '乾卦六爻之外，为什么还多一条“用九”？',
    '六十四卦里只有乾有用九、坤有用六。照朱熹的讲法，占得六爻皆变时，便看这一条。',
  ],
  [
    '1003-2',
    '“履霜，坚冰至”是说凶吗？',
    '爻辞没有说吉凶，只是提醒：踩到霜，就该想到冰。《文言》说“其所由来者渐矣”，要紧的是“渐”字。',
  ],
  [
    '1011-1',
    '帛书本为什么《德》篇在前？',
    '马王堆甲、乙两本都是《德》前《道》后，可见汉初有这样的次序。哪一种更早，学界还没有定论。',
  ],
]

/** The newest first. */
export const courseQuestions = keep((): Question[] =>
  firstQuestions.map(([chapterId, question, answer = ''], place) => ({
    id: `question-${place + 1}`,
    courseId: chapterId.split('-')[0],
    chapterId,
    userId: fellows[20 + place].id,
    question,
    answer,
    createdAt: daysAgo(1 + place * 3),
  })),
)

const describeQuestion = ({ userId, ...question }: Question, { lessons }: Course) => ({
  ...question,
  user: describePerson(userId),
  chapter: lessons.find(({ id }) => id === question.chapterId),
  status: question.answer ? 'ANSWERED' : 'PENDING',
})

async function answerLater(asked: Question, course: Course): Promise<void> {
  const answer = await answerFromCourse(course, asked.question, asked.userId, {
    opening: '问得好。先回头看这几处：',
    closing: '看完若还不明白，把卡住的那一句抄来再问。',
    nothingFound: '这个问题课里还没有讲到，我记下了，整理好再补进后面的课里。',
  })
  later(`讲师回答「${asked.question.slice(0, 20)}」`, () => {
    asked.answer = answer
    notify(asked.userId, {
      type: 'COMMENT',
      title: `你在「${course.title}」的提问有了解答`,
      content: answer,
      fromUserId: course.teacherId,
      targetType: 'COURSE_QUESTION',
      targetId: course.id,
    })
  })
}

export const routes = new Hono()

routes.get('/courses/:id/questions', (c) => {
  const course = readCourse(c)
  const { items, ...page } = cutPage(
    c,
    courseQuestions.records.filter(({ courseId }) => courseId === course.id),
  )
  return c.json(success({ ...page, questions: items.map((question) => describeQuestion(question, course)) }))
})

routes.post('/courses/:id/questions', async (c) => {
  const [user, course, body] = [needUser(c), readCourse(c), await readBody(c)]
  needAccess(user, course, '购买课程后才能提问')
  const question = readWords(body.question, '问题', 500)
  const chapterId = readText(body.chapterId) || undefined
  if (chapterId && !course.lessons.some(({ id }) => id === chapterId)) throw new Refusal('课时不属于这门课程')

  // Sent again after a lost answer, it is still one question.
  const waiting = courseQuestions.records.find(
    (one) => one.courseId === course.id && one.userId === user.id && one.question === question && !one.answer,
  )
  if (waiting) return c.json(success(describeQuestion(waiting, course)))

  const asked = {
    id: crypto.randomUUID(),
    courseId: course.id,
    chapterId,
    userId: user.id,
    question,
    answer: findFirstHelp(question) ?? '',
    createdAt: daysAgo(0),
  }
  courseQuestions.records.unshift(asked)
  if (!asked.answer) await answerLater(asked, course)
  return c.json(success(describeQuestion(asked, course)))
})

addPersonalData('learning', 'courseQuestions', ownRecords(courseQuestions, ['answer']))
