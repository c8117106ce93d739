export const hour = 3_600_000
/** From its posting until an unanswered bounty goes back to its asker. */
export const validity = 48 * hour
/** From the answer until it counts as adopted: whoever has answered does not wait for good. */
export const adoptionTime = 7 * 24 * hour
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
  /** Of its coins, those that nobody has paid for. */
  givenCoin?: number
  /** Under which it was posted; never sent. */
  requestId?: string
}
