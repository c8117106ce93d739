import {
  academyId,
  calligrapherId,
  classicistId,
  describePerson,
  needUser,
  physicianId,
} from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import {
  chengBoheng,
  guHuaizhi,
  heYiqin,
  luZhibai,
  qingnang,
  suMing,
  wuLi,
  zhouWanqing,
} from '@server/base/authors'
import { toBeijingDate } from '@server/base/beijingTime'
import { fellows } from '@server/base/fellows'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import type { Context } from 'hono'
import type { InstituteRole, LecturerLevel, MemberStatus, SeatType } from '@/business/institute/records'
import { isInstituteManagementRole } from '@/business/institute/vocabulary'

export const instituteName = '墨灯书院研究院'

export interface Member {
  id: string
  userId: string
  role: InstituteRole
  /** What somebody with an office was before, and will be again. */
  roleBefore?: InstituteRole
  status: MemberStatus
  seatType: SeatType
  lecturerLevel: LecturerLevel
  joinYear: number
  /** None while the application waits. */
  expireAt?: string
  /** Yuan, paid by hand at the institute's office. The platform takes no fees. */
  feesPaid: number
}

export const yearOf = (time?: string) => Number(toBeijingDate(time).slice(0, 4))

export const endOfYear = (year: number) => `${year}-12-31T23:59:59+08:00`

const yearlyFee = 1200

type Row = [userId: string, role: InstituteRole, seat: SeatType, level: LecturerLevel, yearsIn: number]

const admitted: Row[] = [
  [classicistId, 'PRESIDENT', 'LECTURE', 'SIGNED', 5],
  [chengBoheng.id, 'VICE_PRESIDENT', 'LECTURE', 'SIGNED', 5],
  [academyId, 'SECRETARY_GENERAL', 'STUDY', 'NONE', 5],
  [guHuaizhi.id, 'INITIATOR', 'LECTURE', 'SIGNED', 5],
  [heYiqin.id, 'TYPE_A', 'LECTURE', 'SIGNED', 3],
  [zhouWanqing.id, 'INITIATOR', 'LECTURE', 'SENIOR', 4],
  [luZhibai.id, 'TYPE_A', 'LECTURE', 'SENIOR', 3],
  [calligrapherId, 'TYPE_A', 'LECTURE', 'JUNIOR', 2],
  [physicianId, 'TYPE_A', 'LECTURE', 'PREPARATORY', 0],
  [suMing.id, 'TYPE_B', 'STUDY', 'NONE', 2],
  [wuLi.id, 'TYPE_B', 'STUDY', 'NONE', 1],
  [fellows[4].id, 'TYPE_B', 'STUDY', 'NONE', 1],
  [fellows[10].id, 'TYPE_B', 'STUDY', 'NONE', 0],
]

const applicants: Row[] = [
  [qingnang.id, 'TYPE_A', 'LECTURE', 'NONE', 0],
  [fellows[6].id, 'TYPE_B', 'STUDY', 'NONE', 0],
]

/** Members and applicants. Who is refused leaves no record, and may apply again. */
export const members = keep((): Member[] =>
  [...admitted, ...applicants].map(([userId, role, seatType, lecturerLevel, yearsIn], index) => ({
    id: String(2801 + index),
    userId,
    role,
    seatType,
    lecturerLevel,
    joinYear: yearOf() - yearsIn,
    ...(index < admitted.length
      ? {
          status: 'ACTIVE',
          expireAt: endOfYear(yearOf() + Math.min(yearsIn, 1)),
          feesPaid: yearsIn * yearlyFee,
        }
      : { status: 'PENDING', feesPaid: 0 }),
  })),
)

export const findMemberOf = (userId?: string) => members.records.find((member) => member.userId === userId)

export const listActiveMembers = () => members.records.filter(({ status }) => status === 'ACTIVE')

export const findActiveMember = (userId?: string) =>
  listActiveMembers().find((member) => member.userId === userId)

export const listSignedLecturers = () =>
  listActiveMembers().filter(({ lecturerLevel }) => lecturerLevel === 'SIGNED')

export function needActiveMember(userId?: string): Member {
  const member = findActiveMember(userId)
  if (!member) throw new Refusal('仅研究院成员可见', 403, 403)
  return member
}

export function needManager(c: Context): Member {
  const member = findActiveMember(needUser(c).id)
  if (!member || !isInstituteManagementRole(member.role)) throw new Refusal('仅研究院管理层可操作', 403, 403)
  return member
}

const warningTime = 30 * 86_400_000

export function describeExpiry({ expireAt }: Member) {
  const left = expireAt ? Date.parse(expireAt) - Date.now() : Infinity
  return { expireAt, isExpired: left <= 0, isExpiring: left > 0 && left <= warningTime }
}

export const describeSeatHolder = ({ id, userId, role, lecturerLevel }: Member) => ({
  id,
  role,
  lecturerLevel,
  user: describePerson(userId),
})

addPersonalData('profile', 'instituteMembership', ownRecords(members))
