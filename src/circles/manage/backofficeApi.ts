import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord } from '@/core/server/requestClient'
import {
  toBackofficeOverview,
  toBreakdownItem,
  toChurnWarning,
  toContributor,
  toDashboardOverview,
  toHotContentItem,
  toMemberInsight,
  toMetricNumber,
  toPendingQuestion,
  toRevenueSummary,
  toTimelineEvent,
  toTrendPoint,
} from './backoffice'

const dashboard = (circleId: string) => path`/circles/${circleId}/dashboard`

const readList = async <Item>(address: string, toItem: (raw: object) => Item, ...fields: string[]) =>
  listIn<object>(await getJson(address), ...fields).map(toItem)

/** The figures of a circle, for those who run it. */
export const circleBackofficeApi = {
  /** Of all circles that the person owns. */
  overview: async () => toBackofficeOverview(await getRecord('/circle-backend/overview')),

  async revenue(circleId: string) {
    if (!circleId) throw new Error('请从对应圈子的管理页查看收益')
    return toRevenueSummary(await getRecord(path`/circle-backend/revenue?circleId=${circleId}`))
  },

  circleOverview: async (circleId: string) =>
    toDashboardOverview(await getRecord(`${dashboard(circleId)}/overview`)),

  revenueBreakdown: (circleId: string) =>
    readList(`${dashboard(circleId)}/revenue-breakdown`, toBreakdownItem, 'breakdown'),

  contributors: (circleId: string, limit = 5) =>
    readList(path`/circles/${circleId}/leaderboard?pageSize=${limit}`, toContributor, 'items'),

  hotContent: (circleId: string, limit = 5) =>
    readList(path`/circles/${circleId}/hot-content?limit=${limit}`, toHotContentItem),

  trends: (circleId: string) => readList(`${dashboard(circleId)}/trends`, toTrendPoint, 'trends'),

  churnWarning: async (circleId: string) =>
    toChurnWarning(await getRecord(`${dashboard(circleId)}/churn-warning`)),

  pendingQuestions: (circleId: string) =>
    readList(`${dashboard(circleId)}/pending-questions`, toPendingQuestion, 'questions'),

  async membersInsight(circleId: string, page = 1, pageSize = 20) {
    const answer = await getJson<{ total?: number } | null>(
      `${dashboard(circleId)}/members-insight?page=${page}&pageSize=${pageSize}`,
    )
    return {
      items: listIn<object>(answer, 'customers').map(toMemberInsight),
      total: toMetricNumber(answer?.total),
    }
  },

  memberTimeline: (circleId: string, userId: string) =>
    readList(dashboard(circleId) + path`/members-insight/${userId}/timeline`, toTimelineEvent, 'events'),
}
