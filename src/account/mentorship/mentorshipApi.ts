import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'

interface Mentor {
  mentorNickname: string
  /** The name of their rank. */
  mentorTitle: string
  mentorLevel: number
}
export type MyMentor = Mentor & { since: string; myContributedPoints: number }
export type MentorshipInvitation = Mentor & { discipleCount: number }
export type MentorRankEntry = Omit<MentorshipInvitation, 'mentorTitle'> & { mentorshipPoints: number }

export interface DiscipleEntry {
  discipleNickname: string
  status: string
  level: number
  contributedPoints: number
}

export interface DiscipleRoster {
  disciples: DiscipleEntry[]
  summary: { totalPoints: number; activeCount: number; graduatedCount: number }
}

export const mentorshipStatusLabels: Partial<Record<string, string>> = {
  ACTIVE: '修习中',
  GRADUATED: '已出师',
}

export const mentorshipApi = {
  myMentor: () => getJson<MyMentor | null>('/mentorship/my-mentor'),
  myDisciples: () => getJson<DiscipleRoster>('/mentorship/my-disciples'),
  graduate: () => postJson('/mentorship/graduate'),
  invite: async () => (await postJson<{ inviteToken: string }>('/mentorship/invite')).inviteToken,
  invitation: (token: string) => getJson<MentorshipInvitation>(path`/mentorship/invite/${token}`),
  accept: (token: string, pledge: string) =>
    postJson<{ mentorNickname?: string }>('/mentorship/accept', {
      token,
      pledge: pledge.trim() || undefined,
    }),
  ranking: () => getJson<MentorRankEntry[]>('/mentorship/ranking'),
}
