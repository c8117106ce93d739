import type { CircleRole, CircleType } from '@/circles/browse/roles'

/** Its owner, its members and every count are in the memberships. */
export interface Circle {
  id: string
  name: string
  intro: string
  cover: string
  /** The first one is its category. */
  tags: string[]
  type: CircleType
  /** Yuan: once, or for a year. */
  price: number
  /** Only of a free circle. */
  needApproval: boolean
  /** In no list and no search; only those who may come in can look at it. */
  isPrivate?: boolean
  announcement: string
  /** One that came from the platform's template has its key, and the time when the owner has changed it. */
  rules: { id: string; text: string; templateKey?: string; editedAt?: string }[]
  /** Whether one agrees to the rules before joining. */
  requireRuleAck: boolean
  createdAt: string
}

/** What an expert asks in one circle, in coins; 0 for what they do not offer. */
export interface ExpertPrices {
  questionPriceCoin: number
  peekPriceCoin: number
  callPricePerMinuteCoin: number
  questionTimeoutHours: number
}

export interface Membership {
  id: string
  circleId: string
  userId: string
  role: CircleRole
  /** An honour in this circle, such as "领读". */
  title?: string
  joinedAt: string
  /** Null for good. Once it has passed, the record stays and can be renewed. */
  expireAt: string | null
  prices?: ExpertPrices
}
