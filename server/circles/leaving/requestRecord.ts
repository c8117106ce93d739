import { daysAgo } from '@server/base/records'
import type { RefundCourse, RefundFigures } from '@/circles/browse/refund'
import type { RefundOffer } from './offer'

/** Its figures are those of the day on which it was made, however long it waits. */
export interface RefundRequest extends RefundFigures, RefundCourse, Pick<RefundOffer, 'shares'> {
  id: string
  circleId: string
  userId: string
  reason: string
}

export const makeRequest = (
  { circleId, userId }: { circleId: string; userId: string },
  { figures, shares }: RefundOffer,
  given: Partial<RefundRequest>,
): RefundRequest => ({
  id: crypto.randomUUID(),
  circleId,
  userId,
  ...figures,
  shares,
  reason: '',
  ownerStatus: 'pending',
  refundDestination: 'ORIGINAL',
  createdAt: daysAgo(0),
  ...given,
})
