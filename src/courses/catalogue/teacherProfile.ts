import { formatCount } from '@/core/format'
import { path } from '@/core/server/path'
import { getRecord } from '@/core/server/requestClient'
import { type Sent, toNumber } from '@/core/server/sent'
import { toCourseName } from './course'

export interface TeacherStats {
  courseCount: number
  studentCount: number
  /** These two come together, once somebody has reviewed a course. */
  avgRating?: number
  reviewCount?: number
}

type Breakdown = Record<'reach' | 'output' | 'reputation' | 'trust', number>

export interface TeacherInfluence {
  score: number
  level: string
  /** "master", "senior", "growing", "rising" or "starter". */
  levelKey: string
  breakdown: Breakdown
}

type TaughtCourse = {
  id: string
  title: string
  cover: string
  price: number
  studentCount: number
  type: string
}
type Station = Record<'id' | 'name' | 'city' | 'cover' | 'type', string>
type Institute = { signed: boolean; lecturerLevel: string }

/** What everybody may know of a teacher. */
export interface TeacherProfile {
  userId: string
  nickname: string
  avatar: string
  verifiedTitle: string
  intro: string
  stats: TeacherStats
  influence: TeacherInfluence
  courses: TaughtCourse[]
  offlineStations: Station[]
  institute?: Institute
}

/** A figure over its label. */
export interface StatChip {
  num: string
  label: string
}

type ServerProfile = Sent<
  Record<'userId' | 'nickname' | 'avatar' | 'verifiedTitle' | 'intro', string> & {
    stats: Sent<TeacherStats>
    influence: Sent<Omit<TeacherInfluence, 'breakdown'> & { breakdown: Sent<Breakdown> }>
    courses: Sent<TaughtCourse>[]
    offlineStations: Sent<Station>[]
    institute: Sent<Institute>
  }
>

function toStats({ courseCount, studentCount, avgRating, reviewCount }: Sent<TeacherStats>): TeacherStats {
  const counts = { courseCount: toNumber(courseCount), studentCount: toNumber(studentCount) }
  if (avgRating === undefined || avgRating === null) return counts
  return { ...counts, avgRating: toNumber(avgRating), reviewCount: toNumber(reviewCount) }
}

const toInfluence = (raw: ServerProfile['influence']): TeacherInfluence => ({
  score: toNumber(raw?.score),
  level: raw?.level || '起步阶段',
  levelKey: raw?.levelKey || 'starter',
  breakdown: {
    reach: toNumber(raw?.breakdown?.reach),
    output: toNumber(raw?.breakdown?.output),
    reputation: toNumber(raw?.breakdown?.reputation),
    trust: toNumber(raw?.breakdown?.trust),
  },
})

export const toTeacherProfile = (raw: ServerProfile, userId: string): TeacherProfile => ({
  userId: raw.userId || userId,
  nickname: raw.nickname || '讲师',
  avatar: raw.avatar || '',
  verifiedTitle: raw.verifiedTitle || '认证讲师',
  intro: raw.intro || '',
  stats: toStats(raw.stats ?? {}),
  influence: toInfluence(raw.influence),
  courses: (raw.courses ?? []).map((course) => ({
    ...toCourseName(course),
    price: toNumber(course.price),
    studentCount: toNumber(course.studentCount),
    type: course.type || '',
  })),
  offlineStations: (raw.offlineStations ?? []).map(({ id, name, city, cover, type }) => ({
    id: id || '',
    name: name || '',
    city: city || '',
    cover: cover || '',
    type: type || '',
  })),
  institute: raw.institute
    ? { signed: Boolean(raw.institute.signed), lecturerLevel: raw.institute.lecturerLevel || 'NONE' }
    : undefined,
})

export async function getPublicProfile(userId: string): Promise<TeacherProfile> {
  return toTeacherProfile(await getRecord<ServerProfile>(path`/teachers/${userId}/profile`), userId)
}

export const teacherPagePath = (userId: string) => path`/pkg-creator/teacher-profile/index?userId=${userId}`

export const teacherStatChips = ({
  courseCount,
  studentCount,
  avgRating,
  reviewCount = 0,
}: TeacherStats): StatChip[] => [
  { num: String(courseCount), label: '门课程' },
  { num: formatCount(studentCount), label: '位学员' },
  ...(avgRating === undefined ? [] : [{ num: String(avgRating), label: `${reviewCount}条评价` }]),
]

const instituteTitles: Partial<Record<string, string>> = {
  SIGNED: '研究院签约讲师',
  PREPARATORY: '研究院储备讲师',
  JUNIOR: '研究院初级讲师',
  SENIOR: '研究院高级讲师',
}

export function composeTeacherTitle({
  verifiedTitle,
  institute,
}: Pick<TeacherProfile, 'verifiedTitle' | 'institute'>): string {
  const ofInstitute = institute && instituteTitles[institute.signed ? 'SIGNED' : institute.lecturerLevel]
  return [...new Set([ofInstitute, verifiedTitle])].filter(Boolean).join(' · ')
}
