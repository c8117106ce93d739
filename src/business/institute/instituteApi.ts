import { listIn } from '@/core/server/listIn'
import { toQuery as buildInstituteQuery, path } from '@/core/server/path'
import {
  getJson,
  getJsonPage,
  getJsonSilent,
  getRecord,
  postJson,
  putJson,
} from '@/core/server/requestClient'
import {
  type ContentType,
  type DividendType,
  type EventType,
  type InstituteContent,
  type InstituteDividend,
  type InstituteEvent,
  type InstituteIntro,
  type InstituteLecture,
  type InstituteRole,
  type InstituteTask,
  type InstituteTaskTemplate,
  type LecturerLevel,
  type MemberStatus,
  type MyInstituteMembership,
  type SeatEligibility,
  type SeatType,
  type TalentPoolTeacher,
  toAssessment,
  toBoardGroup,
  toFinance,
  toIntro,
  toManageOverview,
  toMember,
  toRankingEntry,
} from './records'

type Paging = { page?: number; pageSize?: number }

const withQuery = (address: string, fields: Parameters<typeof buildInstituteQuery>[0]) =>
  [address, buildInstituteQuery(fields)].filter(Boolean).join('?')

/** The list of this name in the answer; a missing one is empty. */
const getList = async <Item>(name: string, address: string, get = getJson) =>
  listIn(await get(address), name) as Item[]

const readMembers = async (address: string) => listIn(await getJson(address), 'members').map(toMember)

/** Lists without pages are asked for whole. */
const pageSize = 100

export const instituteApi = {
  async getIntro(): Promise<InstituteIntro> {
    const { _count: counts, ...intro } = toIntro(await getJson('/institute/intro'))
    return { ...intro, counts }
  },

  getMembers: ({
    role,
    status,
    joinYear,
  }: {
    role?: InstituteRole
    status?: MemberStatus
    joinYear?: number
  } = {}) => readMembers(withQuery('/institute/members', { role, status, joinYear, pageSize })),

  getMember: async (id: string) => toMember(await getRecord(path`/institute/members/${id}`)),

  async getRankings(year?: number) {
    const answer = await getJson<{ updatedAt?: string } | null>(withQuery('/institute/rankings', { year }))
    return { items: listIn(answer, 'items').map(toRankingEntry), updatedAt: answer?.updatedAt ?? '' }
  },

  getTalentPool: (level?: LecturerLevel) =>
    getList<TalentPoolTeacher>('teachers', withQuery('/institute/talent-pool', { level, pageSize })),

  getEvents: ({ type, upcoming }: { type?: EventType; upcoming?: boolean } = {}) =>
    getList<InstituteEvent>(
      'events',
      withQuery('/institute/events', { type, upcoming: upcoming || undefined, pageSize }),
    ),

  getEvent: (id: string) => getRecord<InstituteEvent>(path`/institute/events/${id}`),

  getContents: ({ type, page = 1, pageSize = 20 }: Paging & { type?: ContentType }) =>
    getJsonPage<InstituteContent>(withQuery('/institute/contents', { type, page, pageSize })),

  getContent: (id: string) => getRecord<InstituteContent>(path`/institute/contents/${id}`),

  getLectures: ({ page = 1, pageSize = 20 }: Paging) =>
    getJsonPage<InstituteLecture>(withQuery('/institute/lectures', { page, pageSize })),

  /** Silent where a visitor sees the page even without them. */
  getBoardGroups: (silent = false) =>
    getList('items', '/institute/board-groups', silent ? getJsonSilent : getJson).then((groups) =>
      groups.map(toBoardGroup),
    ),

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

  getMyAssessment: async () => toAssessment(await getRecord('/institute/my/assessment')),

  getDividends: () => getList<InstituteDividend>('dividends', '/institute/my/dividends'),

  getManageOverview: async () => toManageOverview(await getRecord('/institute/manage/overview')),

  getManageFinance: async (period?: string) =>
    toFinance(await getRecord(withQuery('/institute/manage/finance', { period }))),

  getPendingMembers: () => readMembers('/institute/manage/pending-members'),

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
