import { formatPartnerDate } from '@/core/format'
import { type Sent, type SentNumber, type SentPerson, toId, toNumber } from '@/core/server/sent'
import { type RoleKey, toMemberRoleKey } from './roles'

export type SentMember = Sent<{
  id: string
  userId: string
  user: SentPerson
  title: string
  role: string
  joinedAt: string
  postCount: number
  posts: number
  questionPriceCoin: SentNumber
  peekPriceCoin: SentNumber
  callPricePerMinuteCoin: SentNumber
  questionTimeoutHours: SentNumber
}>

export interface CircleMember {
  /** Of the person. */
  id: string
  name: string
  avatar: string
  title?: string
  role: RoleKey
  joinedAt: string
  posts: number
}

export const normalizeCircleMember = ({ user, ...raw }: SentMember): CircleMember => ({
  id: toId(user?.id ?? raw.userId ?? raw.id),
  name: user?.nickname ?? '成员',
  avatar: user?.avatar ?? '',
  title: raw.title ?? undefined,
  role: toMemberRoleKey(raw.role),
  joinedAt: formatPartnerDate(raw.joinedAt),
  posts: raw.postCount ?? raw.posts ?? 0,
})

/** What an expert asks in one circle, in coins. A price of 0 for questions or calls: they take none. */
export interface ExpertOffer {
  /** Of the person. */
  id: string
  name: string
  avatar: string
  roleLabel: string
  questionPrice: number
  peekPrice: number
  /** For a minute. */
  callPrice: number
  responseHours: number
  /** Empty in the list of one circle. */
  circleId: string
  circleName: string
}

export const expertRoleLabels: Partial<Record<string, string>> = {
  OWNER: '圈主',
  PARTNER: '合伙人',
  GUEST: '嘉宾',
}

export type SentOffer = SentMember &
  Sent<{ circleId: string; circle: Sent<{ id: string; name: string; cover: string }> }>

export const toExpertOffer = ({ user, circle, ...raw }: SentOffer): ExpertOffer => ({
  id: toId(user?.id ?? raw.userId),
  name: user?.nickname ?? '',
  avatar: user?.avatar ?? '',
  roleLabel: expertRoleLabels[raw.role ?? ''] ?? '达人',
  questionPrice: toNumber(raw.questionPriceCoin),
  peekPrice: toNumber(raw.peekPriceCoin),
  callPrice: toNumber(raw.callPricePerMinuteCoin),
  responseHours: toNumber(raw.questionTimeoutHours),
  circleId: toId(raw.circleId || circle?.id),
  circleName: circle?.name ?? '',
})

/** How the person stands in one circle. */
export interface CircleMembershipStatus {
  joined: boolean
  role: string | null
  /** Their year has run out. */
  expired: boolean
  joinedAt: string | null
  expireAt: string | null
}

export const toMembershipStatus = (raw: Sent<CircleMembershipStatus> | null): CircleMembershipStatus => ({
  joined: Boolean(raw?.joined),
  role: raw?.role ?? null,
  expired: Boolean(raw?.expired),
  joinedAt: raw?.joinedAt || null,
  expireAt: raw?.expireAt || null,
})

export interface CircleJoinResult {
  success?: boolean
  /** "pending", in any letter case, while the request waits for review. */
  status?: string
  message?: string
  circleId?: string
}

export interface CircleRule {
  id: string
  text: string
}
