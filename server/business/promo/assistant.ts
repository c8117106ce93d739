import { helpFirst } from '@server/ai/helpFirst'
import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readWords } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { needOwnStation } from '@server/business/partners/stations'
import { type Context, Hono } from 'hono'
import { answerMaster } from './assistantAnswers'

export const routes = new Hono()

const disclaimer = '以上内容由 AI 生成，仅供参考；收益以结算记录为准。'

interface Conversation {
  id: string
  userId: string
  messages: { role: 'user' | 'assistant'; content: string }[]
}

const conversations = keep((): Conversation[] => [])
addPersonalData('learning', 'stationAssistant', ownRecords(conversations))

/** Somebody else's conversation is as unknown as one that never was. */
function findConversation(c: Context, id: unknown = c.req.query('conversationId')) {
  const userId = needUser(c).id
  return conversations.records.find((one) => one.id === id && one.userId === userId)
}

routes.get('/station/assistant/session', (c) => {
  const { id: conversationId = '', messages = [] } = findConversation(c) ?? {}
  return c.json(success({ conversationId, messages, disclaimer }))
})

routes.delete('/station/assistant/session', (c) => {
  const cleared = findConversation(c)
  conversations.records = conversations.records.filter((one) => one !== cleared)
  return c.json(success())
})

routes.use(
  '/station/assistant/chat',
  helpFirst('query', (content) => ({ content })),
)
routes.post('/station/assistant/chat', async (c) => {
  const station = needOwnStation(c)
  const sent = await readBody(c)
  const query = readWords(sent.query, '问题', 500)
  const content = await answerMaster(query, station)

  const known = findConversation(c, sent.conversationId ?? '')
  const conversation = known ?? { id: crypto.randomUUID(), userId: station.userId, messages: [] }
  if (!known) conversations.records.push(conversation)
  const { id: conversationId, messages } = conversation
  // Asked again, as after a lost answer: the new answer takes the old one's place.
  if (messages.at(-2)?.content === query) messages.splice(-2)
  messages.push({ role: 'user', content: query }, { role: 'assistant', content })
  return c.json(success({ content, disclaimer, conversationId }))
})
