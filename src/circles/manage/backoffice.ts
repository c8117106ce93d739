import { type Sent, type SentPerson, toId, toList } from '@/core/server/sent'

/** A circle's figures. Money is in yuan. */
export type BackofficeOverview = Record<'memberCount' | 'activeMembers' | 'monthNewMembers', number>

export interface CircleRevenueSummary {
  totalAmount: number
  totalGuestPayouts: number
  ownerRevenue: number
  totalTransactions: number
  period: string
}

export interface CircleDashboardOverview {
  name: string
  memberCount: number
  newMembers: number
  monthRevenue: number
  monthPosts: number
  monthComments: number
  monthLikes: number
  /** Such as "12%". */
  interactionRate: string
}

export interface RevenueBreakdownItem {
  type: string
  label: string
  amount: number
}

interface Person {
  userId: string
  name: string
  avatar: string
}

export interface CircleContributor extends Person {
  postCount: number
}

export interface ChurnWarning {
  atRisk: Person[]
  count: number
}

export interface HotContentItem {
  id: string
  title: string
  authorName: string
  likeCount: number
  commentCount: number
}

export interface DashboardTrendPoint {
  /** 2025-03-05, in UTC. */
  date: string
  newMembers: number
  revenue: number
}

export interface PendingQuestionItem {
  id: string
  title: string
  priceCoin: number
  askerName: string
  createdAt: string
}

export interface MemberInsight {
  userId: string
  nickname: string
  avatar: string
  role: string
  boundAt: string
  lastActiveAt: string
  events30d: number
  orderCount: number
  totalSpent: number
  interests: string[]
}

export type MemberTimelineEvent = Record<'action' | 'path' | 'summary' | 'occurredAt', string>

/** Of a text, the number that it begins with: "12.5元" is 12.5. */
export function toMetricNumber(value: unknown): number {
  const number = typeof value === 'string' ? Number.parseFloat(value) : value
  return typeof number === 'number' && Number.isFinite(number) ? number : 0
}

const pick =
  <Value>(convert: (value: unknown) => Value) =>
  <Name extends string>(raw: unknown, ...names: Name[]) =>
    Object.fromEntries(names.map((name) => [name, convert(Object(raw)[name])])) as Record<Name, Value>

const numbers = pick(toMetricNumber)
const texts = pick((value) => String(value ?? ''))
const nameOf = (person?: SentPerson | null) => person?.nickname || '匿名用户'
const toPerson = (raw: SentPerson): Person => ({ ...texts(raw, 'userId', 'avatar'), name: nameOf(raw) })

export const toBackofficeOverview = (raw: unknown): BackofficeOverview =>
  numbers(raw, 'memberCount', 'activeMembers', 'monthNewMembers')

export const toRevenueSummary = (raw: unknown): CircleRevenueSummary => ({
  ...numbers(raw, 'totalAmount', 'totalGuestPayouts', 'ownerRevenue', 'totalTransactions'),
  ...texts(raw, 'period'),
})

export const toDashboardOverview = (raw: Sent<CircleDashboardOverview> | null): CircleDashboardOverview => ({
  ...texts(raw, 'name'),
  ...numbers(raw, 'memberCount', 'newMembers', 'monthRevenue', 'monthPosts', 'monthComments', 'monthLikes'),
  interactionRate: raw?.interactionRate || '0%',
})

export const toBreakdownItem = (raw: unknown): RevenueBreakdownItem => ({
  ...texts(raw, 'type', 'label'),
  ...numbers(raw, 'amount'),
})

export const toContributor = (raw: SentPerson): CircleContributor => ({
  ...toPerson(raw),
  ...numbers(raw, 'postCount'),
})

export const toChurnWarning = (raw: Sent<{ atRisk: SentPerson[] }> | null): ChurnWarning => ({
  atRisk: toList(raw?.atRisk).map(toPerson),
  ...numbers(raw, 'count'),
})

export const toHotContentItem = (
  raw: Sent<{ id: string; title: string; user: SentPerson }>,
): HotContentItem => ({
  id: toId(raw.id),
  title: raw.title || '无标题',
  authorName: nameOf(raw.user),
  ...numbers(raw, 'likeCount', 'commentCount'),
})

export const toTrendPoint = (raw: unknown): DashboardTrendPoint => ({
  ...texts(raw, 'date'),
  ...numbers(raw, 'newMembers', 'revenue'),
})

export const toPendingQuestion = (
  raw: Sent<{ questionTitle: string; question: string; asker: SentPerson }>,
): PendingQuestionItem => ({
  ...texts(raw, 'id', 'createdAt'),
  ...numbers(raw, 'priceCoin'),
  title: raw.questionTitle || [...(raw.question ?? '')].slice(0, 40).join('') || '无标题提问',
  askerName: nameOf(raw.asker),
})

export const toMemberInsight = (raw: Sent<MemberInsight>): MemberInsight => ({
  ...texts(raw, 'userId', 'avatar', 'boundAt', 'lastActiveAt'),
  ...numbers(raw, 'events30d', 'orderCount', 'totalSpent'),
  nickname: nameOf(raw),
  role: raw.role || 'MEMBER',
  interests: toList(raw.interests),
})

export const toTimelineEvent = (raw: unknown): MemberTimelineEvent =>
  texts(raw, 'action', 'path', 'summary', 'occurredAt')
