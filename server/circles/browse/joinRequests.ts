import { classicistId, describePerson, geomancerId, needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { guHuaizhi } from '@server/base/authors'
import { fellows } from '@server/base/fellows'
import { waitForReview, withdrawFromReview } from '@server/base/later'
import { notify, sowNews } from '@server/base/notify'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep, newestFirst } from '@server/base/records'
import { Hono } from 'hono'
import type { CircleJoinRequest } from '@/circles/browse/joinRequest'
import { type Circle, needCircle, tellAbout, toCircleNews } from './circles'
import { isFirstCircle } from './firstCircles'
import { addMember, findOwnerId, needVisibleCircle } from './memberships'
import { needPermission } from './permissions'

interface JoinRequest extends CircleJoinRequest {
  userId: string
  reviewedBy: string | null
}

const makeRequest = (
  circleId: string,
  userId: string,
  days = 0,
  more: Partial<JoinRequest> = {},
): JoinRequest => ({
  id: crypto.randomUUID(),
  circleId,
  userId,
  status: 'PENDING',
  message: '',
  createdAt: daysAgo(days),
  reviewedAt: null,
  reviewedBy: null,
  rejectReason: null,
  ...more,
})

export const joinRequests = keep((): JoinRequest[] => [
  makeRequest('110', readerId, 2, { message: '学习八字两年，想再学紫微，希望与同好交流' }),
  makeRequest('110', fellows[5].id, 1, { message: '刚背完十四主星，还不会看盘，想来旁听。' }),
  makeRequest('111', readerId, 10, {
    status: 'REJECTED',
    reviewedAt: daysAgo(6),
    reviewedBy: guHuaizhi.id,
    rejectReason: '本期名额已满，欢迎下月再来申请。',
  }),
  makeRequest('104', readerId, 15, { status: 'REJECTED', reviewedAt: daysAgo(14), reviewedBy: geomancerId }),
  makeRequest('103', readerId, 40, { status: 'APPROVED', reviewedAt: daysAgo(38), reviewedBy: classicistId }),
])

export const findPendingRequest = (circleId: string, userId: string) =>
  joinRequests.records.find(
    (one) => one.circleId === circleId && one.userId === userId && one.status === 'PENDING',
  )

/** Approves without a reason, and refuses with one, which may be empty. */
export function closeRequest(request: JoinRequest, reviewerId: string, rejectReason?: string): void {
  const status = rejectReason === undefined ? 'APPROVED' : 'REJECTED'
  Object.assign(request, {
    status,
    reviewedAt: daysAgo(0),
    reviewedBy: reviewerId,
    rejectReason: rejectReason || null,
  })
  withdrawFromReview(request.id)
  if (status === 'APPROVED') addMember(request.circleId, request.userId, { expireAt: null })
}

/** For the circle's owner. */
function toNews({ id, circleId, userId: fromUserId }: JoinRequest) {
  return toCircleNews(needCircle(circleId), {
    id: `join-${id}`,
    targetType: 'CIRCLE_JOIN_REQUEST',
    title: `${describePerson(fromUserId).nickname}申请加入圈子`,
    fromUserId,
  })
}

sowNews(() =>
  joinRequests.records
    .filter(({ status }) => status === 'PENDING')
    .map((request) => ({
      ...toNews(request),
      userId: findOwnerId(request.circleId),
      createdAt: request.createdAt,
    })),
)

/** Asked twice, it waits once. The desk answers in the place of the first circles' owners, unless they are faster. */
export function askToJoin(circle: Circle, userId: string): void {
  if (findPendingRequest(circle.id, userId)) return
  const request = makeRequest(circle.id, userId)
  const ownerId = findOwnerId(circle.id)
  joinRequests.records.push(request)
  notify(ownerId, toNews(request))
  if (!isFirstCircle(circle.id)) return
  waitForReview({
    id: request.id,
    title: `加入「${circle.name}」的申请`,
    userId,
    targetType: 'CIRCLE',
    targetId: circle.id,
    approve: () => closeRequest(request, ownerId),
    refuse: (reason) => closeRequest(request, ownerId, reason),
  })
}

export const routes = new Hono()

routes.get('/circles/my-join-requests', (c) => {
  const { id } = needUser(c)
  const own = joinRequests.records.filter(({ userId }) => userId === id).sort(newestFirst)
  const described = own.map((request) => {
    const { name, cover } = needCircle(request.circleId)
    return { ...request, circleName: name, circleCover: cover }
  })
  return c.json(success(described))
})

routes.get('/circles/:id/join-requests', (c) => {
  const { circleId } = needPermission(c.req.param('id'), needUser(c).id, 'member.review')
  const received = joinRequests.records.filter((one) => one.circleId === circleId).sort(newestFirst)
  const described = received.map((request) => {
    const { nickname, avatar } = describePerson(request.userId)
    return { ...request, userNickname: nickname, userAvatar: avatar }
  })
  return c.json(success(described))
})

routes.post('/circles/:id/join-requests/:requestId/review', async (c) => {
  const { circleId, userId } = needPermission(c.req.param('id'), needUser(c).id, 'member.review')
  const { action, rejectReason } = await readBody(c)
  const request = joinRequests.records.find(
    (one) => one.id === c.req.param('requestId') && one.circleId === circleId,
  )
  if (!request) throw new Refusal('申请不存在', 404, 404)
  if (request.status !== 'PENDING') throw new Refusal('该申请已处理', 409, 409)
  if (action === 'approve') needVisibleCircle(circleId, request.userId) // a private circle may be full by now
  if (action !== 'approve' && action !== 'reject') throw new Refusal('请选择通过或拒绝')
  closeRequest(request, userId, action === 'reject' ? readText(rejectReason) : undefined)
  tellAbout(needCircle(circleId), request.userId, {
    title: action === 'approve' ? '你的加入申请已通过' : '你的加入申请未通过',
    fromUserId: userId,
  })
  return c.json(success(request))
})

addPersonalData('follows', 'joinRequests', ownRecords(joinRequests, ['reviewedBy', 'rejectReason']))
