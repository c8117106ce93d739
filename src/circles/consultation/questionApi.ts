import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord, postForResult, postJson } from '@/core/server/requestClient'
import { type Sent, toNumber } from '@/core/server/sent'
import { sendOnce } from '@/payments/sendOnce'
import { type SentQuestion, toConsultQuestion } from './question'

export interface QuestionQuery {
  circleId?: string
  status?: string
  isPublic?: boolean
  askerId?: string
  answererId?: string
  /** Asker or answerer. */
  participantId?: string
  page?: number
  pageSize?: number
}

export interface QuestionRequest {
  circleId: string
  answererId: string
  questionTitle: string
  question: string
  priceCoin: number
  /** The server refuses with "报价已变化" when the expert asks something else by now. */
  expectedPriceCoin?: number
  isPublic?: boolean
  images?: string[]
}

const queryNames = [
  'circleId',
  'status',
  'isPublic',
  'askerId',
  'answererId',
  'participantId',
  'page',
  'pageSize',
] as const

export function buildQuestionQuery(query: QuestionQuery): string {
  const given = queryNames.filter((name) => query[name] || query[name] === false)
  return given.length
    ? `?${given.map((name) => `${name}=${encodeURIComponent(String(query[name]))}`).join('&')}`
    : ''
}

async function readQuestions(address: string, query: QuestionQuery) {
  const answer = await getJson<Sent<{ total: number }> | null>(address + buildQuestionQuery(query))
  const items = listIn<SentQuestion>(answer, 'questions').map(toConsultQuestion)
  return { items, total: toNumber(answer?.total) || items.length }
}

export const questionApi = {
  fetchQuestions: (query: QuestionQuery) => readQuestions('/question', query),

  fetchMyQuestions: (query: QuestionQuery) => readQuestions('/question/my', query),

  fetchQuestion: async (id: string) => toConsultQuestion(await getRecord(path`/question/${id}`)),

  /** After a lost answer the server may hand back the question that it took then, instead of this one. */
  submitPaidQuestion: ({ images, ...request }: QuestionRequest) =>
    sendOnce(`question:${request.circleId}:${request.answererId}`, async (requestId) => {
      const body = { ...request, images: images?.length ? images : undefined, requestId }
      return toConsultQuestion(await postForResult<SentQuestion>('/question/ask', body))
    }),

  /** Costs coins the first time only. */
  peekQuestion: (id: string) => postJson(path`/question/${id}/peek`, {}),

  answerQuestion: (id: string, answer: string) => postJson(path`/question/${id}/answer`, { answer }),

  rejectQuestion: (id: string, reason = '') =>
    postJson(path`/question/${id}/reject`, reason ? { reason } : {}),
}
