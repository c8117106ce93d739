export const hour = 3_600_000
/** From its posting until an unanswered bounty goes back to its asker. */
export const validity = 48 * hour
/** How long one answerer may keep the others out. */
export const claimTime = 12 * hour

export interface Bounty {
  id: string
  title: string
  description: string
  bountyCoin: number
  category: string
  images: string[]
  circleId?: string
  status: 'OPEN' | 'CLAIMED' | 'ANSWERED' | 'SETTLED' | 'REFUNDED' | 'CLOSED' | 'EXPIRED'
  askerId: string
  /** Empty while nobody holds the claim. */
  answererId: string
  lockExpireAt?: string
  answer?: string
  answerImages?: string[]
  answeredAt?: string
  createdAt: string
  /** Under which it was posted; never sent. */
  requestId?: string
}
