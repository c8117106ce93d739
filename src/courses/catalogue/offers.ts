import { type Sent, toNumber } from '@/core/server/sent'
import { type CourseCard, type CoursePrices, isDiscounted, toCourseName, toPrices } from './course'
import type { ServerCourse } from './serverCourse'

/** The shelves into which the first courses of the server are sorted. */
export type CourseHome = Record<
  'featured' | 'ranking' | 'flashSale' | 'free' | 'newCourses' | 'allCourses',
  CourseCard[]
>

export interface RecommendedCourse extends CoursePrices {
  id: string
  title: string
  subtitle: string
  tag: string
  image: string
}

export interface FlashSaleCourse {
  id: string
  title: string
  instructor: string
  cover: string
  originalPrice: number
  salePrice: number
  /** Percent of the original price. */
  discount: number
  students: number
  rating: number
  sessionId: string
  sold: number
  total: number
  category: string
}

export interface FlashSaleOffer extends CoursePrices {
  id: string
  title: string
  /** "7.5折" */
  discount: string
  /** Until the day ends. */
  offsetMs: number
}

export interface PurchaseCourseSummary extends CoursePrices {
  id: string
  title: string
  cover: string
  instructorName: string
  chapters: number
}

export function toCourseHome(cards: CourseCard[]): CourseHome {
  const flashSale = cards.filter((card) => card.flashSale)
  return {
    featured: flashSale.slice(0, 6),
    ranking: [...cards].sort((one, other) => other.students - one.students).slice(0, 5),
    flashSale,
    free: cards.filter((card) => card.free),
    newCourses: cards.slice(0, 6),
    allCourses: cards,
  }
}

export function toRecommendedCourse(raw: ServerCourse): RecommendedCourse {
  const { id, title, cover } = toCourseName(raw)
  const prices = toPrices(raw)
  const tag = isDiscounted(prices) ? '限时优惠' : '精品好课'
  return { id, title, ...prices, subtitle: (raw.intro ?? '').slice(0, 20), tag, image: cover }
}

export const toFlashSaleCourse = (raw: Sent<FlashSaleCourse>): FlashSaleCourse => ({
  ...toCourseName(raw),
  instructor: raw.instructor || '讲师',
  originalPrice: toNumber(raw.originalPrice),
  salePrice: toNumber(raw.salePrice),
  discount: toNumber(raw.discount),
  students: toNumber(raw.students),
  rating: toNumber(raw.rating),
  sessionId: raw.sessionId || 'active',
  sold: toNumber(raw.sold),
  total: toNumber(raw.total),
  category: raw.category || '',
})

export function toFlashSaleOffers(courses: FlashSaleCourse[]): FlashSaleOffer[] {
  const offsetMs = Math.max(0, new Date().setHours(23, 59, 59, 0) - Date.now())
  return courses.map(({ id, title, salePrice, originalPrice, discount }) => ({
    id,
    title,
    price: salePrice,
    originalPrice,
    discount: discount ? `${(discount / 10).toFixed(1)}折` : '',
    offsetMs,
  }))
}
