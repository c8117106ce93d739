import { helpFirst } from '@server/ai/helpFirst'
import { spendQuota } from '@server/ai/quota'
import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import type { CompanionMessage } from '@/classics/records/aids'
import { needBook } from './books'
import { type Chapter, needChapter } from './texts'

const memories = keep(() => new Map<string, CompanionMessage[]>())

/** A memory belongs to one person and one book. */
const memoryKey = (userId: string, { bookId }: Chapter) => `${userId} ${bookId}`

const recall = (userId: string, chapter: Chapter) => memories.records.get(memoryKey(userId, chapter)) ?? []

export const routes = new Hono()

routes.get('/classic/companion/prompts', async (c) => {
  const chapter = await needChapter(readText(c.req.query('chapterId')))
  const prompts = await (await import('./answers')).suggestQuestions(chapter)
  return c.json(success({ bookTitle: needBook(chapter.bookId).title, chapterTitle: chapter.title, prompts }))
})

routes.get('/classic/companion/session', async (c) => {
  const messages = recall(needUser(c).id, await needChapter(readText(c.req.query('chapterId'))))
  return c.json(success({ hasMemory: messages.length > 0, messages }))
})

routes.use(
  '/classic/companion/chat',
  helpFirst('question', (answer) => ({ answer })),
)
routes.post('/classic/companion/chat', async (c) => {
  const user = needUser(c)
  const body = await readBody(c)
  const chapter = await needChapter(readText(body.chapterId))
  const question = readText(body.question).slice(0, 2000)
  if (!question) throw new Refusal('请输入问题')
  spendQuota(user)

  const earlier = recall(user.id, chapter).findLast(({ role }) => role === 'user')?.content
  const answer = await (await import('./answers')).answerQuestion(question, chapter, earlier)
  memories.records.set(memoryKey(user.id, chapter), [
    ...recall(user.id, chapter),
    { role: 'user', content: question, chapterId: chapter.id },
    { role: 'assistant', content: answer, chapterId: chapter.id },
  ])
  return c.json(success({ answer, disclaimer: '回答依据馆藏原文、编辑译注与字典，仅供参考。' }))
})

routes.post('/classic/companion/reset', async (c) => {
  const { id } = needUser(c)
  memories.records.delete(memoryKey(id, await needChapter(readText((await readBody(c)).chapterId))))
  return c.json(success())
})

const listMemories = (userId: string) => [...memories.records].filter(([key]) => key.startsWith(`${userId} `))

addPersonalData('notes', 'readingCompanion', {
  read: (userId) => listMemories(userId).flatMap(([, messages]) => messages),
  erase(userId) {
    for (const [key] of listMemories(userId)) memories.records.delete(key)
  },
})
