import { formatDate } from '@/core/format'
import { listIn } from '@/core/server/listIn'
import { type Sent, toNumber } from '@/core/server/sent'
import { type Person, type ServerPerson, toPerson } from './serverCourse'

export interface CourseReview {
  id: string
  user: Person
  rating: number
  content: string
  /** The teacher's; empty until there is one. */
  reply: string
  createdAt: string
}

export interface CourseReviewPage {
  reviews: CourseReview[]
  total: number
}

export interface CourseRatingSummary {
  avgRating: number
  reviewCount: number
}

export interface MyReviewStatus {
  hasReviewed?: boolean
}

type ServerReview = Sent<Omit<CourseReview, 'user'> & { user: ServerPerson }>

export const normalizeCourseReviews = (answer: unknown): CourseReview[] =>
  listIn<ServerReview>(answer, 'reviews', 'items').map((raw) => ({
    id: raw.id || '',
    user: toPerson(raw.user, '匿名'),
    rating: toNumber(raw.rating),
    content: raw.content || '',
    reply: raw.reply || '',
    createdAt: formatDate(raw.createdAt),
  }))
