export interface Call {
  id: string
  circleId: string
  callerId: string
  expertId: string
  type: 'VOICE' | 'VIDEO'
  status: 'WAITING' | 'ONGOING' | 'ENDED' | 'MISSED' | 'REFUNDED'
  durationSec: number
  pricePerMinute: number
  prepaidCoin: number
  settledCoin: number
  refundedCoin: number
  createdAt: string
  startAt?: string
  endAt?: string
  rating?: number
  /** Joined by commas. */
  ratingTags?: string
  ratingComment?: string
  ratedAt?: string
  disputeReason?: string
  disputedAt?: string
  disputeStatus?: 'PENDING' | 'RESOLVED' | 'REJECTED'
}
