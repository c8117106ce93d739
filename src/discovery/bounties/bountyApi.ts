import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord, postJson } from '@/core/server/requestClient'
import { toNumber } from '@/core/server/sent'
import { getCurrentUserId } from '@/core/session/session'
import { sendOnce } from '@/payments/sendOnce'
import { type BountyQuestion, toBounty } from './bounty'

export type NewBounty = Pick<
  BountyQuestion,
  'title' | 'description' | 'bountyCoin' | 'category' | 'images'
> & {
  circleId?: string
}

interface BountyPage {
  questions: BountyQuestion[]
  total: number
}

export const bountyApi = {
  async list({ page = 1, pageSize = 20, status = '' } = {}): Promise<BountyPage> {
    const answer = await getJson(
      path`/bounty/questions?page=${page}&pageSize=${pageSize}` + (status && path`&status=${status}`),
    )
    return { questions: listIn(answer, 'questions').map(toBounty), total: toNumber(Object(answer).total) }
  },

  /** The server has no list of one's own, so everybody's is read, the newest first: as far as one can wait for it. */
  async mine(kind: 'posted' | 'answered'): Promise<BountyQuestion[]> {
    const userId = getCurrentUserId()
    if (!userId) return []
    const all = new Map<string, BountyQuestion>()
    const pageSize = 100
    for (let page = 1, hasMore = true; hasMore; page++) {
      const { questions, total } = await bountyApi.list({ page, pageSize })
      for (const question of questions) all.set(question.id, question)
      hasMore = questions.length > 0 && page * pageSize < total && page < 20
    }
    return [...all.values()].filter(
      ({ askerId, answererId }) => (kind === 'posted' ? askerId : answererId) === userId,
    )
  },

  detail: async (id: string) => toBounty(await getRecord(path`/bounty/questions/${id}`)),

  /**
   * The same question, sent again after a lost answer, takes no coins a second time, whatever else was changed in it:
   * the bounty that stands is resolved. Only if its coins have come back meanwhile is it posted anew.
   */
  async create(bounty: NewBounty): Promise<BountyQuestion | null> {
    const send = () =>
      sendOnce(`bounty:${bounty.title}`, (requestId) =>
        postJson<BountyQuestion | null>('/bounty/questions', { ...bounty, requestId }),
      )
    const posted = await send()
    return posted?.status === 'REFUNDED' || posted?.status === 'EXPIRED' ? send() : posted
  },

  claim: (id: string) => postJson(path`/bounty/questions/${id}/claim`),

  answer: (id: string, body: { answer: string; images: string[] }) =>
    postJson(path`/bounty/questions/${id}/answer`, body),

  settle: (id: string) => postJson(path`/bounty/questions/${id}/settle`),

  refund: (id: string) => postJson(path`/bounty/questions/${id}/refund`),
}
