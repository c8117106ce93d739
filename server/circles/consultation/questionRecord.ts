export const hour = 3_600_000

export interface Question {
  id: string
  circleId: string
  askerId: string
  answererId: string
  title: string
  question: string
  images: string[]
  /** Both prices are those of the moment of asking. */
  priceCoin: number
  peekPriceCoin: number
  /** Of what was paid, the coins that were a gift: they bring the expert nothing. */
  givenCoin?: number
  isPublic: boolean
  /** "CLOSED" when the asker's account went before an answer came. */
  status: 'PENDING' | 'ANSWERED' | 'REFUNDED' | 'CLOSED'
  answer?: string
  answeredAt?: string
  /** Set when the expert has declined; empty when they gave no reason. */
  declineReason?: string
  /** Who has paid to read the answer. */
  peeks: { userId: string; createdAt: string; givenCoin?: number }[]
  createdAt: string
  /** Unanswered, it is refunded then. */
  expiresAt: string
  requestId?: string
}
