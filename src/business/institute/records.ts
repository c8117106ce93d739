import type { Amount } from '@/core/format'
import { recordReader } from '@/core/server/recordReader'

export type InstituteRole =
  'PRESIDENT' | 'VICE_PRESIDENT' | 'SECRETARY_GENERAL' | 'INITIATOR' | 'TYPE_A' | 'TYPE_B'
export type MemberStatus = 'PENDING' | 'ACTIVE' | 'GRADUATED' | 'SUSPENDED'
export type LecturerLevel = 'NONE' | 'PREPARATORY' | 'JUNIOR' | 'SENIOR' | 'SIGNED'
export type SeatType = 'LECTURE' | 'STUDY'
export type TaskType = 'SALON' | 'LIVE' | 'ARTICLE' | 'OFFLINE_EVENT' | 'CIRCLE_MEMBER_COUNT' | 'CIRCLE_DAYS'
export type TaskStatus = 'PENDING' | 'COMPLETED' | 'VERIFIED'
export type PeriodUnit = 'MONTH' | 'QUARTER' | 'YEAR'
export type EventType = 'SALON' | 'LIVE' | 'COURSE'
export type EventStatus = 'SCHEDULED' | 'ONGOING' | 'COMPLETED' | 'CANCELLED'
export type DividendType = 'MGMT_BONUS' | 'TEACHER_AWARD' | 'OPERATION'
export type AssessmentTier = 'FULL_REFUND' | 'HALF_REFUND' | 'KEEP' | 'AT_RISK'
export type ContentType = 'ARTICLE' | 'VIDEO' | 'DOCUMENT'

export interface InstituteUser {
  id?: string
  nickname?: string
  avatar?: string
}

export interface InstituteIntro {
  name: string
  intro?: string
  counts: { members: number; events: number; courses: number }
  management: { id: string; role: InstituteRole; user?: InstituteUser }[]
}

export const toIntro = recordReader<Omit<InstituteIntro, 'counts'> & { _count: InstituteIntro['counts'] }>({
  name: '',
  management: [{ id: '', role: 'TYPE_B' }],
  _count: { members: 0, events: 0, courses: 0 },
})

export interface InstituteMember {
  /** Of the membership; the person is `userId`. */
  id: string
  userId: string
  user?: InstituteUser
  role: InstituteRole
  status: MemberStatus
  lecturerLevel: LecturerLevel
  joinYear: number
  expireAt?: string
  tasksCompleted: number
  tasksRequired: number
  /** These two only of a member who is read alone. */
  tasks?: InstituteTask[]
  enrolledStations?: { stationId: string; name: string }[]
}

export const toMember = recordReader<InstituteMember>({
  id: '',
  userId: '',
  role: 'TYPE_B',
  status: 'PENDING',
  lecturerLevel: 'NONE',
  joinYear: 0,
  tasksCompleted: 0,
  tasksRequired: 0,
})

export interface MyInstituteMembership
  extends Pick<InstituteMember, 'user' | 'status' | 'role' | 'lecturerLevel' | 'joinYear'> {
  seatType?: SeatType
  tasksRequired?: number
  expireStatus?: { expireAt?: string; isExpired: boolean; isExpiring: boolean }
}

export interface InstituteRankingEntry {
  userId: string
  rank: number
  nickname?: string
  avatar?: string
  lecturerLevel: LecturerLevel
  score: number
  /** Each from 0 to 100. */
  dims?: Record<'tasks' | 'events' | 'stations' | 'seniority', number>
  joinYear?: number
  tasksCompleted: number
  stationCount: number
  eventCount: number
}

export const toRankingEntry = recordReader<InstituteRankingEntry>({
  userId: '',
  rank: 0,
  lecturerLevel: 'NONE',
  score: 0,
  tasksCompleted: 0,
  stationCount: 0,
  eventCount: 0,
})

export type TalentPoolTeacher = Pick<InstituteMember, 'id' | 'user' | 'lecturerLevel'>

export interface InstituteEvent {
  id: string
  title: string
  type: EventType
  status: EventStatus
  scheduleAt: string
  location?: string
  maxAttendees: number
  lecturer?: InstituteUser
  description?: string
  institute?: { name: string }
}

export interface EligibilityCheck {
  key: string
  label: string
  pass: boolean
  current: number
  required: number
}

export interface SeatEligibility {
  eligible: boolean
  checks: EligibilityCheck[]
}

export interface InstituteAssessment {
  year: number
  tier?: AssessmentTier
  points: number
  quarterPoints: number[]
  pointItems: { pointType: string; points: number; remark?: string; createdAt: string }[]
  offline: { met: boolean; detail: { type: string; count: number; required: number }[] }
}

export const toAssessment = recordReader<InstituteAssessment>({
  year: 0,
  points: 0,
  quarterPoints: [0],
  pointItems: [{ pointType: '', points: 0, createdAt: '' }],
  offline: { met: false, detail: [{ type: '', count: 0, required: 0 }] },
})

export interface InstituteTask {
  id: string
  taskType: TaskType
  title: string
  description?: string
  status: TaskStatus
  completedAt?: string
}

export interface InstituteTaskTemplate {
  id: string
  taskType: TaskType
  title: string
  periodUnit: PeriodUnit
  /** In the whole year. */
  requiredCount: number
}

export interface InstituteDividend {
  id: string
  type: DividendType
  amount: Amount
  period?: string
  description?: string
  createdAt: string
  user?: InstituteUser
}

export type InstituteManageOverview = Record<
  'totalMembers' | 'activeMembers' | 'expiringMembers' | 'yearEvents' | 'yearRevenue',
  number
>

export const toManageOverview = recordReader<InstituteManageOverview>({
  totalMembers: 0,
  activeMembers: 0,
  expiringMembers: 0,
  yearEvents: 0,
  yearRevenue: 0,
})

/** In yuan. */
export interface InstituteFinance {
  totalRevenue: Amount
  platformShare: number
  instituteShare: number
  totalDividends: number
  pendingDividends: number
  remaining: number
  canRequestDividend: boolean
  dividends: InstituteDividend[]
}

export const toFinance = recordReader<InstituteFinance>({
  totalRevenue: 0,
  platformShare: 0,
  instituteShare: 0,
  totalDividends: 0,
  pendingDividends: 0,
  remaining: 0,
  canRequestDividend: false,
  dividends: [{ id: '', type: 'OPERATION', amount: 0, createdAt: '' }],
})

export interface InstituteBoardGroup {
  id: string
  name: string
  topic?: string
  /** Any other than "ACTIVE" is disbanded. */
  status: string
  leader?: InstituteUser
  memberCount: number
  memberLimit: number
  joined: boolean
  circleId: string
}

export const toBoardGroup = recordReader<InstituteBoardGroup>({
  id: '',
  name: '',
  status: '',
  memberCount: 0,
  memberLimit: 0,
  joined: false,
  circleId: '',
})

export interface InstituteContent {
  id: string
  title: string
  contentType: ContentType
  summary?: string
  /** In coins; 0 is free. */
  price: number
  purchased: boolean
  purchaseCount: number
  createdAt: string
  /** The text, or its beginning until it is bought; of a film or a document, its address. */
  content?: string
  author?: InstituteUser
}

/** A course, and opened as one. */
export interface InstituteLecture {
  id: string
  title: string
  intro?: string
  cover?: string
  /** In yuan; 0 is free. */
  price: number
  studentCount: number
  createdAt: string
  lecturer?: InstituteUser & { lecturerLevel?: LecturerLevel; verifiedTitle?: string }
}
