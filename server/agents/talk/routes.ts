import { helpFirst } from '@server/ai/helpFirst'
import { readTurns } from '@server/ai/talk'
import { currentUser, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { listCatalogue } from '@server/catalogue/catalogue'
import { Hono } from 'hono'
import type { ServerConversation } from '@/agents/talk/conversation'
import { describeBot, listBots, needBot } from './bots'
import { conversations, needConversation } from './conversations'
import { chargeOnce, closeUsage, describeQuota } from './metering'

export const routes = new Hono()

function readQuestion(sent: unknown): string {
  const question = readText(sent).slice(0, 2000)
  if (!question) throw new Refusal('请输入问题')
  return question
}

routes.get('/bots', (c) => {
  const type = c.req.query('type')
  return c.json(
    success(
      listBots()
        .filter((bot) => !type || bot.type === type)
        .map(describeBot),
    ),
  )
})

routes.get('/bots/ranking', (c) => {
  const ranked = listBots().map((bot) => {
    const chatCount = bot.chatCount + conversations.records.filter(({ botId }) => botId === bot.id).length
    const hotQuestion = { question: bot.question, views: Math.round(chatCount / 7) }
    return { ...describeBot(bot), chatCount, userCount: Math.ceil(chatCount / 3.2), hotQuestion }
  })
  return c.json(success(ranked.sort((one, other) => other.chatCount - one.chatCount)))
})

routes.get('/bots/my-conversations', (c) => {
  const user = needUser(c)
  const own = conversations.records.filter(({ userId }) => userId === user.id)
  const rows = own.map(({ id, botId, turns }) => {
    const { name, type, voiceEnabled } = needBot(botId)
    const { content, time } = turns[turns.length - 1]
    return {
      ...{ conversationId: id, botConfigId: botId, botName: name, botType: type, voiceEnabled },
      ...{ lastMessage: content, lastTime: time, messageCount: turns.length },
    } satisfies ServerConversation
  })
  return c.json(success(rows.sort((one, other) => other.lastTime.localeCompare(one.lastTime))))
})

routes.get('/bots/:id', (c) => c.json(success(describeBot(needBot(c.req.param('id'))))))

routes.get('/bots/:id/quota', (c) =>
  c.json(success(describeQuota(needBot(c.req.param('id')), currentUser(c)?.id))),
)

routes.get('/bots/:id/usage/:requestId', (c) =>
  c.json(success(closeUsage(needUser(c).id, needBot(c.req.param('id')), c.req.param('requestId')))),
)

routes.get('/bots/:id/chat-history/:conversationId', (c) => {
  const { id, conversationId } = c.req.param()
  return c.json(success(needConversation(needUser(c).id, id, conversationId).turns))
})

routes.use(
  '/bots/:id/chat',
  helpFirst('query', (content) => ({ content })),
)
routes.post('/bots/:id/chat', async (c) => {
  const { id: userId } = needUser(c)
  const bot = needBot(c.req.param('id'))
  const body = await readBody(c)
  const question = readQuestion(body.query)
  const named = readText(body.conversationId)
  const conversation = named
    ? needConversation(userId, bot.id, named)
    : { id: crypto.randomUUID(), userId, botId: bot.id, turns: [] }
  const { isMiss, ...answer } = await (await import('./specialists')).answerAs(
    bot,
    question,
    conversation.turns,
  )

  // Nothing is awaited from here on: of two calls with one request id, the second finds the first one's outcome.
  const sent = { requestId: readText(body.requestId), billingRevision: body.billingRevision, isMiss }
  const reply = chargeOnce(userId, bot, sent, () => {
    const time = new Date().toISOString()
    conversation.turns.push(
      { role: 'user', content: question, time },
      { role: 'assistant', content: answer.content, time },
    )
    if (!named) conversations.records.push(conversation)
    return { ...answer, conversationId: conversation.id }
  })
  return c.json(success(reply))
})

routes.use(
  '/ai/wenxi/chat',
  helpFirst('query', (content) => ({ messages: [{ type: 'text', content }] })),
)
routes.post('/ai/wenxi/chat', async (c) => {
  const { query, history } = await readBody(c)
  const { answerAsGuide } = await import('./guide')
  return c.json(success(await answerAsGuide(readQuestion(query), readTurns(history))))
})

routes.use(
  '/ai/customer-service',
  helpFirst('question', (answer) => ({ answer })),
)
routes.post('/ai/customer-service', async (c) => {
  const { question, history } = await readBody(c)
  const { answerAsService } = await import('./customerService')
  return c.json(success(await answerAsService(readQuestion(question), readTurns(history), currentUser(c))))
})

routes.get('/discover/recommendations', (c) => {
  const items = Object.entries({ classic: 'classic', article: 'content', course: 'course' }).flatMap(
    ([kind, type]) =>
      listCatalogue(kind)
        .sort((one, other) => other.heat - one.heat)
        .slice(0, 1)
        .map(({ id, title, cover, subtitle, payload }) => ({
          type,
          id,
          title,
          cover,
          excerpt: subtitle,
          price: payload?.price,
        })),
  )
  return c.json(success({ items }))
})
