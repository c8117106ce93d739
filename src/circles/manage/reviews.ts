import { fetchOwnerPendingRefunds } from '@/circles/browse/refundApi'
import { readTime } from '@/core/format'

/** The refunds of one circle that wait for its owner; the server sends those of all their circles. */
export const fetchWaitingRefunds = async (circleId: string) =>
  (await fetchOwnerPendingRefunds()).filter(
    (refund) => refund.circleId === circleId && refund.ownerStatus === 'pending',
  )

export const isWaiting = ({ status }: { status: string }) => status === 'PENDING'

/** Whole days; 0 for what is no time. */
export function countDaysWaited(since?: string): number {
  const past = Date.now() - (readTime(since)?.ms ?? Infinity)
  return Math.max(0, Math.floor(past / 86_400_000))
}
