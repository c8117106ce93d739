import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { recordReader } from '@/core/server/recordReader'
import { getJson, getRecord, postForResult, postJson } from '@/core/server/requestClient'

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

const blankMentor: Mentor = { mentorNickname: '', mentorTitle: '', mentorLevel: 0 }
const toMyMentor = recordReader<MyMentor>({ ...blankMentor, since: '', myContributedPoints: 0 })
const toInvitation = recordReader<MentorshipInvitation>({ ...blankMentor, discipleCount: 0 })
const toRankEntry = recordReader<MentorRankEntry>({
  mentorNickname: '',
  mentorLevel: 0,
  discipleCount: 0,
  mentorshipPoints: 0,
})
const toRoster = recordReader<DiscipleRoster>({
  disciples: [{ discipleNickname: '', status: '', level: 0, contributedPoints: 0 }],
  summary: { totalPoints: 0, activeCount: 0, graduatedCount: 0 },
})

export const mentorshipStatusLabels: Partial<Record<string, string>> = {
  ACTIVE: '修习中',
  GRADUATED: '已出师',
}

export const mentorshipApi = {
  /** Null for somebody who has none. */
  async myMentor() {
    const mentor = await getJson('/mentorship/my-mentor')
    return mentor ? toMyMentor(mentor) : null
  },
  myDisciples: async () => toRoster(await getRecord('/mentorship/my-disciples')),
  graduate: () => postJson('/mentorship/graduate'),
  invite: async () => (await postForResult<{ inviteToken: string }>('/mentorship/invite')).inviteToken,
  invitation: async (token: string) => toInvitation(await getRecord(path`/mentorship/invite/${token}`)),
  accept: (token: string, pledge: string) =>
    postForResult<{ mentorNickname?: string }>('/mentorship/accept', {
      token,
      pledge: pledge.trim() || undefined,
    }),
  ranking: async () => listIn(await getJson('/mentorship/ranking')).map(toRankEntry),
}
