import { circleKnowledgeApi } from '@/circles/assistant/knowledgeApi'
import { circleApi } from '@/circles/browse/circleApi'
import { isOwnerRole } from '@/circles/browse/roles'
import type { DashboardTrendPoint } from '@/circles/manage/backoffice'
import { circleBackofficeApi } from '@/circles/manage/backofficeApi'
import { fetchInviteCodes } from '@/circles/manage/inviteApi'
import { fetchManagedCircle } from '@/circles/manage/manageApi'
import { fetchWaitingRefunds, isWaiting } from '@/circles/manage/reviews'
import { shanghaiDate } from '@/core/format'
import { isRefusal } from '@/core/server/apiAnswer'
import { settleAll } from '@/core/server/settleAll'

export type Desk = Awaited<ReturnType<typeof readDesk>>

const todoSources = [
  ['joins', '加入申请'],
  ['refunds', '退款申请'],
  ['questions', '付费提问'],
  ['candidates', '知识库候选'],
] as const

/** The last thirty days, the oldest first. The server leaves out those on which nothing has happened. */
const fillThirtyDays = (points: DashboardTrendPoint[]): DashboardTrendPoint[] =>
  Array.from({ length: 30 }, (_, place) => {
    const date = shanghaiDate(place - 29)
    return points.find((point) => point.date === date) ?? { date, newMembers: 0, revenue: 0 }
  })

/** What an officer may not decide is no to-do of theirs, and no refresh would bring it. */
const unlessForbidden = <Answer>(reading: Promise<Answer>) =>
  reading.catch((error) => (isRefusal(error) && error.status === 403 ? undefined : Promise.reject(error)))

async function readFirstSteps(circleId: string) {
  const [circle, codes, experts] = await Promise.all([
    fetchManagedCircle(circleId),
    fetchInviteCodes(circleId),
    circleApi.fetchCircleExperts(circleId, { throwOnError: true }),
  ])
  return {
    isDescribed: Boolean(circle.cover && circle.intro),
    hasPosts: circle.postCount > 0,
    hasCodes: codes.length > 0,
    isFree: circle.type === 'FREE',
    takesQuestions: experts.some(({ questionPrice }) => questionPrice > 0),
  }
}

/** Only the overview must be there. Of the rest, what could not be read is undefined, or named in `unavailable`. */
export async function readDesk(circleId: string) {
  const overview = await circleBackofficeApi.circleOverview(circleId)
  const isNew = overview.memberCount <= 1
  const { answers, failed } = await settleAll({
    trends: circleBackofficeApi.trends(circleId),
    standing: circleApi.fetchMembershipStatus(circleId),
    joins: unlessForbidden(circleApi.fetchJoinRequests(circleId)),
    refunds: fetchWaitingRefunds(circleId),
    questions: circleBackofficeApi.pendingQuestions(circleId),
    candidates: unlessForbidden(circleKnowledgeApi.candidatesPage(circleId, 1, 1)),
    firstSteps: isNew ? readFirstSteps(circleId) : Promise.resolve(undefined),
  })
  const { trends, standing, firstSteps, joins = [], refunds = [], questions = [], candidates } = answers
  return {
    overview,
    isNew,
    /** Only an officer who is known not to own the circle is kept from what is the owner's alone. */
    isOwners: !standing?.role || isOwnerRole(standing.role),
    trends: trends && fillThirtyDays(trends),
    firstSteps,
    joins: joins.filter(isWaiting),
    refunds,
    questions,
    candidateCount: candidates?.total ?? 0,
    unavailable: todoSources.filter(([source]) => failed.includes(source)).map(([, label]) => label),
  }
}
