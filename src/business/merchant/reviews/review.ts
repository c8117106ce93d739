import { toNumber } from '@/core/server/sent'

export interface MerchantReview {
  id: string
  rating: number
  content: string
  images?: string[]
  product?: { title?: string }
  createdAt: string
  reply?: string
}

export const isUrgent = ({ rating, reply }: MerchantReview) => rating <= 2 && !reply

/** The percentages are rounded each by itself. */
export function summarizeReviews(reviews: Pick<MerchantReview, 'rating'>[]) {
  const ratings = reviews.map(({ rating }) => toNumber(rating))
  const perReview = (sum: number) => sum / (ratings.length || 1)
  const band = (label: string, holds: (rating: number) => boolean) => ({
    label,
    percent: Math.round(perReview(ratings.filter(holds).length) * 100),
  })
  return {
    average: perReview(ratings.reduce((sum, rating) => sum + rating, 0)),
    bands: [
      band('好评', (rating) => rating >= 4),
      band('中评', (rating) => rating === 3),
      band('差评', (rating) => rating <= 2),
    ],
  }
}
