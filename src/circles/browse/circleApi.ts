import { setLiked } from '@/content/reactions/reactionApi'
import { listIn } from '@/core/server/listIn'
import { path, toQuery } from '@/core/server/path'
import { getJson, getJsonSilent, getRecord, postJson } from '@/core/server/requestClient'
import { type Sent, toId, toList } from '@/core/server/sent'
import {
  type CircleAiSearchAnswer,
  type MyCircleStats,
  normalizeCircle,
  type SentCircle,
  type SentMembership,
  toCircleDetail,
  toMyCircle,
  toMyCircleStats,
  toRankingEntry,
} from './circle'
import { normalizeCirclePost, toPostSummary } from './circlePost'
import { type MyJoinRequest, toMyJoinRequest, toReceivedJoinRequest } from './joinRequest'
import {
  type CircleJoinResult,
  type CircleMembershipStatus,
  type CircleRule,
  normalizeCircleMember,
  toExpertOffer,
  toMembershipStatus,
} from './membership'
import { type KnowledgeShowcase, toArticleItem, toCourseItem, toLiveItem, toProductItem } from './shelves'

/** Without it, a failed read looks like an empty answer. */
interface Failing {
  throwOnError?: boolean
}

export const articlesPerPage = 6

/** A quiet read does not send the person to sign in. */
const get = <T>(address: string, quiet: boolean) => (quiet ? getJsonSilent<T>(address) : getJson<T>(address))

const orElse = <T>(read: Promise<T>, empty: NoInfer<T>, { throwOnError }: Failing = {}) =>
  throwOnError ? read : read.catch(() => empty)

const toPageNumber = (page: number) => Math.max(1, Math.floor(page))

async function readPage<Raw, Item>(
  read: Promise<unknown>,
  toItem: (raw: Raw, place: number) => Item,
  ...fields: string[]
) {
  const answer = await read
  const data = (listIn(answer, ...fields) as Raw[]).map(toItem)
  return { data, total: (answer as Sent<{ total: number }> | null)?.total ?? data.length }
}

const readList = async <Raw, Item>(...how: Parameters<typeof readPage<Raw, Item>>) =>
  (await readPage(...how)).data

const noPage = () => ({ data: [], total: 0 })
const hasId = ({ id }: { id: string }) => Boolean(id)

export const circleApi = {
  fetchCircles(
    options: Failing & { category?: string; keyword?: string; page?: number; pageSize?: number } = {},
  ) {
    const { category, keyword, page, pageSize, throwOnError = !keyword } = options
    const pages = { page: page && toPageNumber(page), pageSize: pageSize && toPageNumber(pageSize) }
    const query = toQuery({ category, keyword, ...pages })
    const read = getJson(`/circles${query && `?${query}`}`)
    return orElse(readPage(read, normalizeCircle, 'data', 'circles'), noPage(), { throwOnError })
  },

  fetchCircleDetail: async (id: string) => toCircleDetail(await getRecord<SentCircle>(path`/circles/${id}`)),

  fetchCirclePosts(
    id: string,
    { page = 1, isEssence, ...failing }: Failing & { page?: number; isEssence?: boolean } = {},
  ) {
    const address = path`/circles/${id}/posts?page=${toPageNumber(page)}&pageSize=20`
    const read = getJson(isEssence ? `${address}&isEssence=true` : address)
    return orElse(readPage(read, normalizeCirclePost, 'posts', 'data'), noPage(), failing)
  },

  fetchCircleMembers: (id: string, page = 1) =>
    readPage(
      getJson(path`/circles/${id}/members?page=${page}&pageSize=20`),
      normalizeCircleMember,
      'members',
      'data',
    ),

  fetchCircleExperts: (id: string, failing?: Failing) =>
    orElse(readList(getJson(path`/circles/${id}/experts`), toExpertOffer, 'data'), [], failing),

  async fetchJoinedCircles(quiet = false, failing?: Failing) {
    const toJoined = (entry: SentMembership) =>
      normalizeCircle({ ...(entry.circle ?? entry), isJoined: true })
    return (await orElse(readList(get('/circles/my', quiet), toJoined, 'data'), [], failing)).filter(hasId)
  },

  fetchMyCircleMemberships: async () =>
    (await readList(getJson('/circles/my'), toMyCircle, 'data')).filter(hasId),

  fetchCircleRanking(
    sortBy: 'memberCount' | 'activityScore' | 'postCount' = 'memberCount',
    failing?: Failing,
  ) {
    const read = getJson(path`/circles/ranking?sortBy=${sortBy}&pageSize=20`)
    return orElse(readList(read, toRankingEntry, 'items', 'data'), [], failing)
  },

  fetchCircleActivities: (limit: number) =>
    readList(getJson(path`/circles/activities?limit=${limit}`), toPostSummary, 'data'),

  fetchMyCircleStats: async (quiet = false, failing?: Failing) =>
    toMyCircleStats(await orElse(get<Sent<MyCircleStats>>('/circles/my-stats', quiet), {}, failing)),

  fetchCircleCourses(id: string, failing?: Failing) {
    const read = getJson(path`/courses?circleId=${id}&pageSize=6`)
    return orElse(readList(read, toCourseItem, 'items', 'courses', 'data'), [], failing)
  },

  fetchCircleArticles(id: string, { page = 1, ...failing }: Failing & { page?: number } = {}) {
    const read = getJson(
      path`/articles?circleId=${id}&page=${toPageNumber(page)}&pageSize=${articlesPerPage}`,
    )
    return orElse(readList(read, toArticleItem, 'rows', 'items', 'data'), [], failing)
  },

  fetchCircleLives(id: string) {
    const read = getJson(path`/live/rooms?circleId=${id}&pageSize=8`)
    return orElse(readList(read, toLiveItem, 'rooms', 'items', 'data'), [])
  },

  fetchCircleProducts(id: string) {
    const read = getJson(path`/shop/products?circleId=${id}&status=ON_SALE&pageSize=6`)
    return orElse(readList(read, toProductItem, 'products', 'items', 'data'), [])
  },

  fetchKnowledgeShowcase: (id: string) =>
    getJsonSilent<Sent<KnowledgeShowcase> | null>(path`/circles/${id}/knowledge-showcase`),

  async fetchMembershipStatus(id: string, quiet = false, failing?: Failing) {
    const read = get<Sent<CircleMembershipStatus> | null>(path`/circles/${id}/join/status`, quiet)
    const answer = await orElse(read, null, failing)
    if (failing?.throwOnError && typeof answer?.joined !== 'boolean') throw new Error('成员状态暂不可用')
    return toMembershipStatus(answer)
  },

  /** Refused with "RULE_ACK_REQUIRED" in its message until the person has agreed to the circle's rules. */
  joinCircle: (id: string) => postJson<CircleJoinResult | null>(path`/circles/${id}/join`),

  joinByCode: (circleId: string, code: string) =>
    postJson<CircleJoinResult | null>('/circles/join-by-code', { code, circleId }),

  async fetchCircleRules(id: string) {
    const answer = await getJson<Sent<{ requireRuleAck: boolean }> | null>(
      path`/circle-governance/${id}/rules`,
    )
    const rules = listIn<CircleRule>(answer, 'rules').map(({ id, text }) => ({
      id: toId(id),
      text: text ?? '',
    }))
    return { rules, requireRuleAck: Boolean(answer?.requireRuleAck) }
  },

  acknowledgeRules: (id: string) => postJson(path`/circle-governance/${id}/rules/ack`),

  confirmPaidOrder: (id: string, step: 'join' | 'renew', orderId: string) =>
    postJson(path`/circles/${id}/${step}/confirm`, { orderId }),

  /** Undefined when the AI has nothing to say. */
  async searchWithAi(query: string): Promise<CircleAiSearchAnswer | undefined> {
    const answer = await postJson<Sent<CircleAiSearchAnswer> | null>('/circles/search/ai', { query })
    const [reason, circles, followUps] = [
      answer?.reason ?? '',
      toList(answer?.circles),
      toList(answer?.followUps),
    ]
    return reason || circles.length || followUps.length ? { reason, circles, followUps } : undefined
  },

  fetchMyJoinRequests: (quiet = false): Promise<MyJoinRequest[]> =>
    readList(get('/circles/my-join-requests', quiet), toMyJoinRequest, 'data'),

  fetchJoinRequests: (id: string) =>
    readList(getJson(path`/circles/${id}/join-requests`), toReceivedJoinRequest, 'data'),

  reviewJoinRequest: (id: string, requestId: string, action: 'approve' | 'reject', rejectReason?: string) =>
    postJson(path`/circles/${id}/join-requests/${requestId}/review`, { action, rejectReason }),

  likePost: (postId: string, isOn: boolean) => setLiked({ targetType: 'POST', targetId: postId }, isOn),
}
