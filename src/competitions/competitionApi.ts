import { toQuery as encodeCompetitionQuery, path } from '@/core/server/path'
import { readPage } from '@/core/server/recordReader'
import { getJson, getJsonPage, getJsonSilent, getRecord, postJson } from '@/core/server/requestClient'
import { getAccessToken } from '@/core/session/session'
import { sendOnce } from '@/payments/sendOnce'
import { toCompetition } from './competition'
import type { CompetitionInvitation, InviteParams } from './invite'
import type { HandedInAnswer, PaperQuestion, QuestionDisclosure } from './paper'
import type { CompetitionRegistration } from './registration'
import { type RankingEntry, toRankingEntry, toResults } from './results'
import { toTalent } from './talent'
import { toPassRecord, toPkSession, toRoundSession } from './venues'

type Paging = { page?: number; pageSize?: number }

const at = (id: string) => path`/competitions/${id}`
const round = (roundId: string) => path`/competitions/rounds/${roundId}`
const offline = (id: string, roundId: string) => at(id) + path`/offline-rounds/${roundId}`
const arena = (id: string, sessionId: string) => at(id) + path`/live-pk-sessions/${sessionId}`

function decodeHtml(base64: string): string {
  try {
    const bytes = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0))
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return ''
  }
}

export const competitionApi = {
  list: ({
    type,
    status,
    keyword,
    page = 1,
    pageSize = 50,
  }: Paging & { type?: string; status?: string; keyword?: string } = {}) =>
    readPage(
      getJsonPage(`/competitions?${encodeCompetitionQuery({ type, status, keyword, page, pageSize })}`),
      toCompetition,
    ),
  detail: async (id: string) => toCompetition(await getRecord(at(id))),
  rankings: (id: string, roundId?: string) =>
    readPage(
      getJsonPage(`${at(id)}/rankings?${encodeCompetitionQuery({ roundId, pageSize: 100 })}`),
      toRankingEntry,
    ),
  disclosureQuestions: (id: string) => getJson<QuestionDisclosure | null>(`${at(id)}/questions/disclosure`),

  myRegistration: (id: string) => getJson<CompetitionRegistration | null>(`${at(id)}/my-registration`),
  register: (id: string, body: InviteParams = {}) =>
    postJson<CompetitionRegistration | null>(`${at(id)}/register`, body),
  myInvitations: (params: Paging & { competitionId?: string } = {}) =>
    getJson<{ items: CompetitionInvitation[]; total: number }>(
      `/competitions/my/invitations?${encodeCompetitionQuery(params)}`,
    ),

  getPaper: (roundId: string, count = 30) =>
    getJson<PaperQuestion[] | null>(`${round(roundId)}/paper?count=${count}`),
  batchSubmit: (roundId: string, body: { registrationId: string; answers: HandedInAnswer[] }) =>
    postJson(`${round(roundId)}/batch-submit`, body),
  submitAnswer: (roundId: string, body: HandedInAnswer & { registrationId: string }) =>
    postJson(`${round(roundId)}/submit`, body),
  myResults: async (id: string) => toResults(await getRecord(`${at(id)}/my-results`)),
  certificateHtml: (rankingId: string) =>
    getJson<string>(path`/competitions/certificates/${rankingId}/view`).then(decodeHtml),

  talents: ({ page = 1, pageSize = 50 }: Paging = {}) =>
    readPage(getJsonPage(`/competitions/talents?${encodeCompetitionQuery({ page, pageSize })}`), toTalent),
  async myTalent(silent = false) {
    const talent = await (silent ? getJsonSilent : getJson)('/competitions/talents/me')
    return talent ? toTalent(talent) : null
  },

  offlineSession: async (id: string, roundId: string) =>
    toRoundSession(await getRecord(offline(id, roundId))),
  myOfflinePass: async (id: string, roundId: string) =>
    toPassRecord(await getRecord(`${offline(id, roundId)}/my-pass`)),
  issueOfflinePass: (id: string, roundId: string) => postJson(`${offline(id, roundId)}/my-pass`, {}),
  /** After a lost answer the same pass may be sent again. Of its code the device keeps only the end, which lets nobody in. */
  checkInOffline: (id: string, roundId: string, token: string) =>
    sendOnce(`check-in:${roundId}:${token.slice(-4).toUpperCase()}`, (requestId) =>
      postJson(`${offline(id, roundId)}/check-in`, { token, requestId }),
    ),

  livePkSession: async (id: string, sessionId: string) => toPkSession(await getRecord(arena(id, sessionId))),
  joinLivePk: (id: string, sessionId: string) => postJson(`${arena(id, sessionId)}/join`, {}),
  leaveLivePk: (id: string, sessionId: string) => postJson(`${arena(id, sessionId)}/leave`, {}),
  endLivePk: (id: string, sessionId: string) => postJson(`${arena(id, sessionId)}/end`, {}),
}

/** Undefined for a visitor, for somebody who has not registered, and when it cannot be read. */
export async function findMyRegistration(id: string): Promise<CompetitionRegistration | undefined> {
  const registration = getAccessToken() ? await competitionApi.myRegistration(id).catch(() => null) : null
  return registration?.id ? registration : undefined
}

/** For a page of which the overall ranking is only a side: empty when it cannot be read. */
export const findOverallRanking = (id: string): Promise<RankingEntry[]> =>
  competitionApi.rankings(id).then(
    ({ items }) => items,
    () => [],
  )
