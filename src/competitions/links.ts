import { toQuery } from '@/core/server/path'

type Query = Parameters<typeof toQuery>[0]
const to = (page: string, query: Query = {}) =>
  [`/pkg-competition/${page}/index`, toQuery(query)].filter(Boolean).join('?')

/** The addresses of the competitions' pages. */
export const links = {
  home: to('home'),
  talents: to('talents'),
  profile: to('analyst-profile'),
  detail: (id: string) => to('detail', { id }),
  rules: (id: string) => to('rules', { id }),
  invite: (id?: string) => to('invite', { id }),
  register: (id: string) => to('register', { id }),
  quiz: (id: string, roundId: string, registrationId: string, duration: number) =>
    to('quiz', { id, roundId, registrationId, duration }),
  result: (id: string, roundId?: string) => to('result', { id, roundId }),
  score: (id: string, roundId?: string) => to('score-detail', { id, roundId }),
  certificate: (id: string, rankingId: string) => to('certificate', { id, rankingId }),
  poster: (id: string, roundId?: string) => to('poster', { id, roundId }),
  offline: (id: string, roundId: string) => to('offline-detail', { id, roundId }),
  checkIn: (id: string, roundId: string, mode?: 'staff') => to('offline-checkin', { id, roundId, mode }),
}

/** Why a page has no competition to show. */
export const missingText = (id: string) => (id ? '赛事不存在' : '缺少赛事信息')
