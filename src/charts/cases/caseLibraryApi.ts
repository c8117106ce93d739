import { listIn } from '@/core/server/listIn'
import { path, toQuery } from '@/core/server/path'
import {
  getJson,
  getRecord,
  postForResult,
  postJson,
  postJsonSilent,
  putJson,
} from '@/core/server/requestClient'
import type { Sent } from '@/core/server/sent'
import type { AspectTexts, BaziCase, CaseAnswer, CaseAttempt } from './baziCase'
import type {
  CaseRewardPlan,
  CaseSubmission,
  CaseSubmissionRecord,
  MyCaseSubmissions,
} from './caseSubmission'

export interface CasePillars {
  year: string
  month: string
  day: string
  hour: string
}

export interface SimilarCase {
  id: string
  title: string
  source: string
  /** 年 月 日 时: which pillars it shares. */
  samePillars: string[]
}

export interface CaseListQuery {
  page?: number
  pageSize?: number
  source?: string
  keyword?: string
  premiumOnly?: boolean
  method?: string
}

export interface CaseLeaderboardEntry {
  rank: number
  avatar: string
  nickname: string
  badge: string
  /** Of approved submissions. */
  count: number
}

const toCase = (sent: Partial<BaziCase>) =>
  ({
    ...sent,
    attemptCount: sent.attemptCount ?? 0,
    availableMethods: sent.availableMethods ?? [],
  }) as BaziCase

const toAnswer = ({ life, events, commentary, commentarySrc, myGuess }: Sent<CaseAnswer>): CaseAnswer => ({
  life: life ?? {},
  events: events ?? [],
  commentary: commentary ?? undefined,
  commentarySrc: commentarySrc ?? undefined,
  myGuess: myGuess ?? {},
})

const totalOf = (answer: unknown) => Number(Object(answer).total) || 0

export const caseLibraryApi = {
  async list({ page, pageSize, source, keyword, premiumOnly, method }: CaseListQuery) {
    const query = toQuery({
      ...{ page, pageSize, source, keyword },
      premiumOnly: premiumOnly || undefined,
      method: method === 'ALL' ? undefined : method,
    })
    const answer = await getJson(`/bazi-cases?${query}`)
    return { items: listIn<BaziCase>(answer, 'items').map(toCase), total: totalOf(answer) }
  },

  detail: async (id: string) => toCase(await getRecord<BaziCase>(path`/bazi-cases/${id}`)),

  async myAttempt(id: string): Promise<CaseAttempt> {
    type Answer = Sent<CaseAttempt & CaseAnswer & { revealed: boolean }> | null
    const sent = (await getJson<Answer>(path`/bazi-cases/${id}/mine`)) ?? {}
    return {
      guess: sent.guess ?? {},
      selfScore: sent.selfScore ?? undefined,
      answer: sent.revealed && sent.life ? toAnswer({ ...sent, myGuess: sent.guess }) : undefined,
    }
  },

  saveGuess: (id: string, guess: AspectTexts) => postJson(path`/bazi-cases/${id}/guess`, { guess }),

  /** Locks the guess. */
  reveal: async (id: string) =>
    toAnswer(await postForResult<Sent<CaseAnswer>>(path`/bazi-cases/${id}/reveal`, {})),

  selfScore: (id: string, score: number) => putJson(path`/bazi-cases/${id}/self-score`, { score }),

  async similar(pillars: CasePillars, limit = 5): Promise<{ items: Partial<SimilarCase>[]; total: number }> {
    const answer = await postJsonSilent('/bazi-cases/similar', { ...pillars, limit })
    return { items: listIn<SimilarCase>(answer, 'items'), total: totalOf(answer) }
  },

  submit: (submission: CaseSubmission) =>
    postJson<Partial<CaseSubmissionRecord> | null>('/bazi-cases', submission),

  async mine(): Promise<MyCaseSubmissions> {
    const { items, approved, badge } =
      (await getJson<Sent<MyCaseSubmissions> | null>('/bazi-cases/mine')) ?? {}
    return { items: items ?? [], approved: approved ?? 0, badge: badge ?? null }
  },

  async rewardPlan(): Promise<CaseRewardPlan> {
    const { enabled, tiers, note } = await getJson<Sent<CaseRewardPlan>>('/bazi-cases/reward-plan')
    return { enabled: Boolean(enabled), tiers: tiers ?? [], note: note ?? '' }
  },

  leaderboard: async (limit = 20) =>
    listIn(await getJson(path`/bazi-cases/leaderboard?limit=${limit}`)) as CaseLeaderboardEntry[],
}
