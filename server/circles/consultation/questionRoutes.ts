import { currentUser, describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { needRequestId, readBody, readText, readWords } from '@server/base/readBody'
import { findCircle } from '@server/circles/browse/circles'
import { needMember } from '@server/circles/browse/memberships'
import { hasBlocked } from '@server/content/marks'
import { readPictures } from '@server/core/uploads'
import { type Context, Hono } from 'hono'
import { hoursToAnswer } from '@/circles/consultation/pricing'
import { toSafeTitle } from '@/circles/consultation/question'
import { readPrices } from './experts'
import type { Question } from './questionRecord'
import {
  answerQuestion,
  askQuestion,
  declineQuestion,
  isLockedFor,
  isParty,
  listQuestions,
  maySee,
  needQuestion,
  peekQuestion,
} from './questions'

function describeQuestion(record: Question, viewerId?: string) {
  const { title, question, answer, declineReason, peeks, requestId, ...open } = record
  const answerLocked = isLockedFor(record, viewerId)
  const reason = isParty(record, viewerId) ? declineReason : undefined
  return {
    ...open,
    question: `【${title}】${question}`,
    answer: answerLocked ? undefined : (answer ?? reason),
    answerLocked,
    peekCount: peeks.length,
    asker: describePerson(open.askerId),
    answerer: describePerson(open.answererId),
    circle: { id: open.circleId, name: findCircle(open.circleId)?.name },
  }
}

const filters = ['circleId', 'status', 'isPublic', 'askerId', 'answererId'] as const

function answerList(c: Context, isListed: typeof maySee, viewerId?: string) {
  const query = c.req.query()
  const wanted = listQuestions().filter(
    (question) =>
      isListed(question, viewerId) &&
      filters.every((name) => !query[name] || String(question[name]) === query[name]) &&
      (!query.participantId || isParty(question, query.participantId)),
  )
  const { items, ...place } = cutPage(c, wanted)
  return c.json(success({ questions: items.map((one) => describeQuestion(one, viewerId)), ...place }))
}

function needReceivedQuestion(c: Context): Question {
  const { id } = needUser(c)
  const question = needQuestion(c.req.param('id') ?? '', id)
  if (question.answererId !== id) throw new Refusal('只有被提问的达人可以这样做', 403, 403)
  return question
}

function ask(askerId: string, requestId: string, body: Record<string, unknown>): Question {
  const [circleId, answererId, images] = [
    readText(body.circleId),
    readText(body.answererId),
    readPictures(body.images, '图片', 3),
  ]
  if (answererId === askerId) throw new Refusal('不能向自己提问')
  needMember(circleId, askerId)
  if (hasBlocked(answererId, askerId)) throw new Refusal('暂时无法向该达人提问', 403, 403)
  const prices = readPrices(circleId, answererId)
  const { questionPriceCoin: priceCoin, peekPriceCoin } = prices
  if (!priceCoin) throw new Refusal('该达人暂未开放付费提问')
  if ((body.expectedPriceCoin ?? body.priceCoin) !== priceCoin)
    throw new Refusal('达人报价已变化，请重新确认')
  return askQuestion(
    {
      circleId,
      askerId,
      answererId,
      title: toSafeTitle(readWords(body.questionTitle, '问题标题', 100)),
      question: readWords(body.question, '问题描述', 500),
      images,
      priceCoin,
      peekPriceCoin,
      isPublic: body.isPublic !== false,
      requestId,
    },
    hoursToAnswer(prices),
  )
}

export const routes = new Hono()

routes.get('/question', (c) => answerList(c, maySee, currentUser(c)?.id))

routes.get('/question/my', (c) => answerList(c, isParty, needUser(c).id))

routes.get('/question/:id', (c) => {
  const viewerId = currentUser(c)?.id
  return c.json(success(describeQuestion(needQuestion(c.req.param('id'), viewerId), viewerId)))
})

routes.post('/question/ask', async (c) => {
  const [{ id }, body] = [needUser(c), await readBody(c)]
  const requestId = needRequestId(body)
  // Before every check: the app takes a refusal for proof that nothing was paid.
  const known = listQuestions().find((one) => one.askerId === id && one.requestId === requestId)
  return c.json(success(describeQuestion(known ?? ask(id, requestId, body), id)))
})

routes.post('/question/:id/peek', (c) => {
  const { id } = needUser(c)
  const question = needQuestion(c.req.param('id'), id)
  peekQuestion(question, id)
  return c.json(success(describeQuestion(question, id)))
})

routes.post('/question/:id/answer', async (c) => {
  const body = await readBody(c)
  const question = needReceivedQuestion(c)
  answerQuestion(question, readWords(body.answer, '回答内容', 2000))
  return c.json(success(describeQuestion(question, question.answererId)))
})

routes.post('/question/:id/reject', async (c) => {
  const reason = readText((await readBody(c)).reason)
  declineQuestion(needReceivedQuestion(c), reason && readWords(reason, '理由', 200))
  return c.json(success())
})
