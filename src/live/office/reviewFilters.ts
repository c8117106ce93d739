import type { LiveReview } from '@/live/service/officeRecords'

export const longestReply = 500

export const liveReviewFilters = [
  { key: 'all', label: '全部' },
  { key: '5', label: '5星' },
  { key: '4', label: '4星' },
  { key: '3', label: '3星及以下' },
  { key: 'pending', label: '待回复' },
  { key: 'replied', label: '已回复' },
]

export function passesReviewFilter({ rating, reply }: LiveReview, filter: string): boolean {
  if (filter === 'pending') return !reply
  if (filter === 'replied') return Boolean(reply)
  return filter === 'all' || String(Math.max(rating, 3)) === filter
}
