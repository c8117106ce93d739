import { formatDate } from '@/core/format'
import { toNumber } from '@/core/server/sent'
import { type Person, type ServerCourse, toPerson } from './serverCourse'

export interface CoursePrices {
  price: number
  /** The price itself where the server names no other. */
  originalPrice: number
}

/** One course in a list. */
export interface CourseCard extends CoursePrices {
  id: string
  title: string
  cover: string
  coverRatio: '1:1' | '3:4'
  intro: string
  category: string
  free: boolean
  students: number
  lessons: number
  rating: number
  teacher: string
  teacherAvatar: string
  isNew?: boolean
  flashSale?: boolean
  tag?: string
}

export interface CourseDetail extends CoursePrices {
  id: string
  title: string
  cover: string
  instructor: Person & { title: string }
  students: number
  rating: number
  /** How many lessons it has. */
  chapters: number
  category: string
  isFree: boolean
  memberFree: boolean
  description: string
  detailImages: string[]
}

/** One course of the teacher's own list. */
export interface CreatedCourse {
  id: string
  title: string
  cover: string
  type: string
  price: number
  /** "DRAFT", "PENDING", "APPROVED" or "REJECTED". */
  auditStatus: string
  /** "CIRCLE_ONLY", "PLATFORM" or "SELF_ONLY". */
  visibility: string
  studentCount: number
  circleId: string | null
  chapterCount: number
  reviewCount: number
  createdAt: string
}

export interface CourseCategoryTab {
  id: string
  name: string
}

/** "unknown": the server could not be asked. That is never shown as "not bought". */
export type CourseAccessState = 'granted' | 'denied' | 'unknown'
export type CourseEnrollmentState = 'enrolled' | 'not-enrolled' | 'unknown'

export const allCoursesTab: CourseCategoryTab = { id: 'all', name: '全部' }

/** The first is the usual one. */
export const courseSortOptions = [
  { id: 'recommend', name: '综合推荐' },
  { id: 'popular', name: '最受欢迎' },
  { id: 'newest', name: '最新上架' },
  { id: 'price-asc', name: '价格最低' },
]

export const isDiscounted = ({ price, originalPrice }: CoursePrices) => price > 0 && originalPrice > price

export const courseCategoryLabel = (raw: ServerCourse) => raw.categoryLevel1 || raw.circle?.name || ''

export const toCourseName = (raw: ServerCourse) => ({
  id: raw.id || '',
  title: raw.title || '',
  cover: raw.cover || '',
})

export function toPrices(raw: ServerCourse): CoursePrices {
  const price = toNumber(raw.price)
  return { price, originalPrice: toNumber(raw.originalPrice) || price }
}

function toCard(raw: ServerCourse, coverRatio: CourseCard['coverRatio']): CourseCard {
  const prices = toPrices(raw)
  return {
    ...toCourseName(raw),
    ...prices,
    coverRatio,
    intro: raw.intro || '',
    category: courseCategoryLabel(raw),
    free: prices.price === 0,
    students: toNumber(raw.studentCount),
    lessons: toNumber(raw._count?.chapters),
    rating: 0,
    teacher: raw.user?.nickname || '',
    teacherAvatar: raw.user?.avatar || '',
  }
}

export function normalizeCourseCard(raw: ServerCourse): CourseCard {
  const card = toCard(raw, '1:1')
  return { ...card, isNew: false, flashSale: isDiscounted(card) }
}

export function normalizeCourseListItem(raw: ServerCourse): CourseCard {
  const card = toCard(raw, '3:4')
  return isDiscounted(card) ? { ...card, tag: '优惠' } : card
}

export function toCourseDetail(raw: ServerCourse, rating = 0): CourseDetail {
  const prices = toPrices(raw)
  return {
    ...toCourseName(raw),
    ...prices,
    instructor: { ...toPerson(raw.user, '讲师'), title: '主讲老师' },
    students: toNumber(raw.studentCount),
    rating,
    chapters: Array.isArray(raw.chapters) ? raw.chapters.length : toNumber(raw._count?.chapters),
    category: raw.categoryLevel1 || '',
    isFree: prices.price === 0,
    memberFree: Boolean(raw.memberFree),
    description: raw.intro || '',
    detailImages: Array.isArray(raw.detailImages) ? raw.detailImages : [],
  }
}

export const toCreatedCourse = (raw: ServerCourse): CreatedCourse => ({
  ...toCourseName(raw),
  type: raw.type || '',
  price: toNumber(raw.price),
  auditStatus: raw.auditStatus || 'PENDING',
  visibility: raw.visibility || 'CIRCLE_ONLY',
  studentCount: toNumber(raw.studentCount),
  circleId: raw.circleId || null,
  chapterCount: toNumber(raw._count?.chapters),
  reviewCount: toNumber(raw._count?.reviews),
  createdAt: formatDate(raw.createdAt),
})
