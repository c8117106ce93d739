import { answerFrom, type Voice } from '@server/ai/compose'
import { helpFirst } from '@server/ai/helpFirst'
import { readSources } from '@server/ai/passages'
import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readWords } from '@server/base/readBody'
import { Hono } from 'hono'
import { needAccess } from './access'
import { type Course, readCourse } from './courses'

/** Quotes this course and no other: for those who have access to it. */
export async function answerFromCourse(course: Course, question: string, askerId: string, voice: Voice) {
  const taught = (await readSources(['lessons'], askerId)).filter(({ targetId }) => targetId === course.id)
  const outline = [
    ...[course.intro, ...course.description.split('\n')].map((text) => ({ source: '课程介绍', text })),
    // A title says nothing that its own lesson does not say better.
    ...course.lessons.flatMap(({ title }, place) =>
      taught.some(({ source }) => source === title) ? [] : { source: `第 ${place + 1} 讲`, text: title },
    ),
  ]
  return answerFrom(question, [...taught, ...outline.filter(({ text }) => text)], voice).text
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
