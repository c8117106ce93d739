import { circleApi } from '@/circles/browse/circleApi'
import { listPendingCircleIds } from '@/circles/browse/joinRequest'
import { hasPurchaseIdentity } from '@/core/purchaseIdentity/identities'
import { toList } from '@/core/server/sent'
import { settleAll } from '@/core/server/settleAll'
import { getAccessToken } from '@/core/session/session'
import type { MembershipAnswers } from './membershipView'

export type CircleHome = Awaited<ReturnType<typeof readCircleHome>>

const notAsked = Promise.resolve(undefined)

/** Only the circle itself can fail the page. `loadLists` runs beside the other reads, once the circle is there. */
export async function readCircleHome(id: string, loadLists: () => Promise<unknown>) {
  const circle = await circleApi.fetchCircleDetail(id)
  const stranger = hasPurchaseIdentity() ? 'guest' : 'visitor'
  const asker = getAccessToken() ? 'account' : stranger
  const { answers, failed } = await settleAll({
    lists: loadLists(),
    members: circleApi.fetchCircleMembers(id),
    courses: circleApi.fetchCircleCourses(id, { throwOnError: true }),
    lives: circleApi.fetchCircleLives(id),
    products: circleApi.fetchCircleProducts(id),
    showcase: circleApi.fetchKnowledgeShowcase(id),
    status:
      asker === 'visitor' ? notAsked : circleApi.fetchMembershipStatus(id, true, { throwOnError: true }),
    requests: asker === 'account' ? circleApi.fetchMyJoinRequests(true) : notAsked,
  })
  const { members, courses = [], lives = [], products = [], showcase, status, requests } = answers
  const hasPendingRequest = requests && listPendingCircleIds(requests).includes(id)
  const membership: MembershipAnswers = { asker, status, hasPendingRequest }
  return {
    circle,
    faces: members?.data.slice(0, 4) ?? [],
    courses,
    haveCoursesFailed: failed.includes('courses'),
    liveRoom: lives.find((room) => room.status === 'live'),
    products,
    knowledgePoints: toList(showcase?.nodes).length,
    membership,
  }
}
