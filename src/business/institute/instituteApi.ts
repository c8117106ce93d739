import { toQuery as buildInstituteQuery, path } from '@/core/server/path'
import { getJson, getJsonPage, postJson, putJson } from '@/core/server/requestClient'
import type {
  ContentType,
  DividendType,
  EventType,
  InstituteAssessment,
  InstituteBoardGroup,
  InstituteContent,
  InstituteDividend,
  InstituteEvent,
  InstituteFinance,
  InstituteIntro,
  InstituteLecture,
  InstituteManageOverview,
  InstituteMember,
  InstituteRankingEntry,
  InstituteRole,
  InstituteTask,
  InstituteTaskTemplate,
  LecturerLevel,
  MemberStatus,
  MyInstituteMembership,
  SeatEligibility,
  SeatType,
  TalentPoolTeacher,
} from './records'

type Paging = { page?: number; pageSize?: number }

const withQuery = (address: string, fields: Parameters<typeof buildInstituteQuery>[0]) =>
  [address, buildInstituteQuery(fields)].filter(Boolean).join('?')

/** The list of this name in the answer; a missing one is empty. */
const getList = async <Item>(name: string, address: string) =>
  (await getJson<Record<string, Item[] | undefined> | null>(address))?.[name] ?? []

/** Lists without pages are asked for whole. */
const pageSize = 100

export const instituteApi = {
  async getIntro(): Promise<InstituteIntro> {
    const intro = await getJson<InstituteIntro & { _count?: InstituteIntro['counts'] }>('/institute/intro')
    return {
      ...intro,
      management: intro.management ?? [],
      counts: intro._count ?? { members: 0, events: 0, courses: 0 },
    }
  },

  getMembers: ({
    role,
    status,
    joinYear,
  }: {
    role?: InstituteRole
    status?: MemberStatus
    joinYear?: number
  } = {}) =>
    getJson<InstituteMember[]>(withQuery('/institute/members', { role, status, joinYear, pageSize })),

  getMember: (id: string) => getJson<InstituteMember | null>(path`/institute/members/${id}`),

  async getRankings(year?: number) {
    type Answer = { items?: InstituteRankingEntry[]; updatedAt?: string } | null
    const answer = await getJson<Answer>(withQuery('/institute/rankings', { year }))
    return { items: answer?.items ?? [], updatedAt: answer?.updatedAt ?? '' }
  },

  getTalentPool: (level?: LecturerLevel) =>
    getList<TalentPoolTeacher>('teachers', withQuery('/institute/talent-pool', { level, pageSize })),

  getEvents: ({ type, upcoming }: { type?: EventType; upcoming?: boolean } = {}) =>
    getList<InstituteEvent>(
      'events',
      withQuery('/institute/events', { type, upcoming: upcoming || undefined, pageSize }),
    ),

  getEvent: (id: string) => getJson<InstituteEvent | null>(path`/institute/events/${id}`),

  getContents: ({ type, page = 1, pageSize = 20 }: Paging & { type?: ContentType }) =>
    getJsonPage<InstituteContent>(withQuery('/institute/contents', { type, page, pageSize })),

  getContent: (id: string) => getJson<InstituteContent>(path`/institute/contents/${id}`),

  getLectures: ({ page = 1, pageSize = 20 }: Paging) =>
    getJsonPage<InstituteLecture>(withQuery('/institute/lectures', { page, pageSize })),

  getBoardGroups: () => getList<InstituteBoardGroup>('items', '/institute/board-groups'),

  checkEligibility: (seatType: SeatType) =>
    getJson<SeatEligibility | null>(path`/institute/eligibility?seatType=${seatType}`),

  applyMember: (body: { role: InstituteRole; joinYear: number; seatType: SeatType }) =>
    postJson('/institute/members', body),

  /** Undefined for somebody who has not applied. */
  async getMy(): Promise<MyInstituteMembership | undefined> {
    const membership = await getJson<MyInstituteMembership | null>('/institute/my')
    return membership && Object.keys(membership).length ? membership : undefined
  },

  async getMyTasks() {
    type Answer = { tasks?: InstituteTask[]; templates?: InstituteTaskTemplate[] } | null
    const answer = await getJson<Answer>('/institute/my/tasks')
    return { tasks: answer?.tasks ?? [], templates: answer?.templates ?? [] }
  },

  completeTask: (id: string) => postJson(path`/institute/my/tasks/${id}/complete`),

  getMyAssessment: () => getJson<InstituteAssessment>('/institute/my/assessment'),

  getDividends: () => getList<InstituteDividend>('dividends', '/institute/my/dividends'),

  getManageOverview: () => getJson<InstituteManageOverview>('/institute/manage/overview'),

  getManageFinance: (period?: string) =>
    getJson<InstituteFinance>(withQuery('/institute/manage/finance', { period })),

  getPendingMembers: () => getJson<InstituteMember[]>('/institute/manage/pending-members'),

  approveMember: (id: string, status: 'ACTIVE' | 'REJECTED', reason?: string) =>
    putJson(path`/institute/manage/members/${id}/approve`, { status, reason }),

  changeRole: (id: string, role: InstituteRole) =>
    putJson(path`/institute/manage/members/${id}/role`, { role }),

  recommendTalent: (id: string, lecturerLevel: LecturerLevel) =>
    putJson(path`/institute/manage/members/${id}/recommend`, { lecturerLevel }),

  /** A `requestId` that the server knows makes no second request. */
  createDividend: (body: {
    requestId: string
    userId: string
    type: DividendType
    amount: number
    description?: string
  }) => postJson('/institute/manage/dividends', body),

  createBoardGroup: (body: { name: string; topic?: string; leaderId: string; memberLimit: number }) =>
    postJson('/institute/manage/board-groups', body),

  disbandBoardGroup: (id: string) => putJson(path`/institute/manage/board-groups/${id}/disband`),
}

/** Whether a failure says that only members may see this. */
export const isForMembersOnly = (message: string) => /403|forbidden|成员|权限/i.test(message)
