import { answerFrom, compose, type Voice } from '@server/ai/compose'
import { tellOfItself } from '@server/ai/facts'
import { helpFirst } from '@server/ai/helpFirst'
import { coversQuestion, findPassages, type Passage, readSources } from '@server/ai/passages'
import { readSubject } from '@server/ai/subjects'
import { describePerson, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readWords } from '@server/base/readBody'
import { Hono } from 'hono'
import { formatPrice } from '@/core/format'
import { needAccess } from './access'
import { courseQuestions } from './courseQuestions'
import { type Course, type Lesson, readCourse } from './courses'

/** What people ask about the course itself. */
const describeItself = ({ lessons, intro, description, price, teacherId, validityDays }: Course) =>
  readSubject(
    compose(
      `这门课 这个课 这课 本课 课程：共 ${lessons.length} 讲。${intro}。${description.replaceAll('\n', '')}`,
      `  数 这门课共 ${lessons.length} 讲。`,
      `  谁作名 授课的老师是${describePerson(teacherId).nickname}。`,
      `  数 ${price ? `这门课的价钱是${formatPrice(price)}` : '这门课不收钱，免费学'}。`,
      '  法否 第 1 讲（第一讲）可以免费看、免费试听。',
      `  时法否 ${description.split('\n').at(-1)}`,
      `  列法义 上课前要准备和留意的东西：${description.split('\n').at(-1)}`,
      `  时数 买课以后的有效期是${validityDays ? ` ${validityDays} 天` : '长期'}，可以反复看。`,
      '  时地法否 学完全部课时就有结课证书，在「我的课程」里领取、查看。',
      '  时地法否 每一讲都有作业，在那一讲的页面提交；老师批改以后会通知你。',
      '  时法否 有问题可以到课程问答里问老师，老师回答以后会通知你。',
      '  法否 视频、录音和图文都只能联网学，还不能下载。',
    ),
  )

/** Found also as 第三讲, by its number, and as 乾卦 when its title begins with 乾. */
function readLesson({ title }: Lesson, place: number, { length }: Lesson[], summary = title): Passage {
  const number = `${place > 9 ? '十' : ''}${'一二三四五六七八九十'[place % 10]}`
  return {
    source: `第 ${place + 1} 讲「${title}」`,
    text: summary,
    keywords: `${title.split('：')[0]}卦 第${number}讲 第${place + 1}讲 ${place === length - 1 ? '最后一讲' : ''}`,
  }
}

/** Quotes this course and no other: its lessons, its introduction and the questions that its teacher has answered. */
export async function answerFromCourse(course: Course, question: string, askerId: string, voice: Voice) {
  const { id, description, lessons } = course
  const { default: summaries } = await import('./summaries.txt?raw')
  const outline = lessons.map((lesson, place) =>
    readLesson(lesson, place, lessons, new RegExp(`^${lesson.id} (.+)`, 'm').exec(summaries)?.[1]),
  )
  const taught = (await readSources(['lessons'], askerId)).filter(({ targetId }) => targetId === id)
  const answered = courseQuestions.records.filter(({ courseId, answer }) => courseId === id && answer)

  // By their titles alone, a lesson or a question that is named.
  const titles = [...outline, ...answered.map((asked) => ({ source: asked.question }))]
  const [named] = findPassages(
    question,
    titles.map((title) => ({ ...title, text: '' })),
    1,
  ).filter((title) => coversQuestion(question, title))
  const lesson = outline.find(({ source }) => source === named?.source)
  if (lesson) return compose(`${lesson.source}讲的就是它。${lesson.text}`, voice.closing)

  const itself = !named && tellOfItself(describeItself(course), question)
  if (itself) return itself

  const passages = [
    ...answered.map((asked) => ({ source: `课程问答 · ${asked.question}`, text: asked.answer })),
    ...taught,
    ...outline,
    ...description.split('\n').map((text) => ({ source: '课程介绍', text })),
  ]
  return answerFrom(question, passages, voice).text
}

export const routes = new Hono()

routes.use(
  '/courses/:id/assistant/ask',
  helpFirst('question', (answer) => ({ answer })),
)
routes.post('/courses/:id/assistant/ask', async (c) => {
  const [user, course] = [needUser(c), readCourse(c)]
  needAccess(user, course, '课程助理仅向本课学员开放，请先购买课程')
  const question = readWords((await readBody(c)).question, '问题', 4000)
  const answer = await answerFromCourse(course, question, user.id, {
    opening: '本课里讲到这些：',
    closing: '回到这一讲再看一遍，前后连起来更容易明白。',
    nothingFound:
      '本课的内容里没有讲到这个问题，我不替老师作答。可以换用课里的说法再问，或到课程问答里请教老师。',
  })
  return c.json(success({ answer }))
})
