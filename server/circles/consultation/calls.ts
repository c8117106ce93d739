import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { waitForReview } from '@server/base/later'
import { addPersonalData } from '@server/base/personalData'
import { readBody, readText, readTexts, readWhole, readWords } from '@server/base/readBody'
import { daysAgo, keep, newestFirst } from '@server/base/records'
import { type Context, Hono } from 'hono'
import { isWithinCallWindow, ratingTagTexts } from '@/circles/consultation/call'
import type { Call } from './callRecord'
import { firstCalls } from './firstCalls'

/** No call can be started yet; those that there are can be rated and disputed. */
export const calls = keep(firstCalls)

const listCallsOf = (userId: string) =>
  calls.records
    .filter(({ callerId, expertId }) => userId === callerId || userId === expertId)
    .sort(newestFirst)

function describeCall(call: Call) {
  const [caller, expert] = [describePerson(call.callerId), describePerson(call.expertId)]
  return {
    ...call,
    callerName: caller.nickname,
    callerAvatar: caller.avatar,
    expertName: expert.nickname,
    expertAvatar: expert.avatar,
  }
}

function needOwnCall(c: Context): Call {
  const call = listCallsOf(needUser(c).id).find(({ id }) => id === c.req.param('id'))
  if (!call) throw new Refusal('通话记录不存在', 404, 404)
  return call
}

function needJustEnded(call: Call, act: string): void {
  if (call.status !== 'ENDED') throw new Refusal(`只有已完成的通话可以${act}`)
  if (!isWithinCallWindow(call)) throw new Refusal(`通话结束 24 小时内可${act}`)
}

export const routes = new Hono()

routes.get('/consult-calls/my', (c) => c.json(success(listCallsOf(needUser(c).id).map(describeCall))))

routes.get('/consult-calls/my-page', (c) =>
  c.json(success(cutPage(c, listCallsOf(needUser(c).id).map(describeCall)))),
)

/** Four stars and five are a good rating. */
routes.get('/consult-calls/expert-stats', (c) => {
  const stats = (c.req.query('expertIds') ?? '').split(',').flatMap((id) => {
    const ratings = calls.records.flatMap(({ expertId, rating }) => (expertId === id && rating) || [])
    const goodRate = Math.round((ratings.filter((stars) => stars >= 4).length / ratings.length) * 100)
    return ratings.length ? [[id, { goodRate, ratingCount: ratings.length }]] : []
  })
  return c.json(success(Object.fromEntries(stats)))
})

routes.post('/consult-calls/:id/rate', async (c) => {
  const [body, call] = [await readBody(c), needOwnCall(c)]
  if (call.callerId !== needUser(c).id) throw new Refusal('只有发起方可以评价', 403, 403)
  const [rating, comment] = [readWhole(body.rating, 1, 5), readText(body.comment)]
  if (!rating) throw new Refusal('请先点亮星级')
  const ratingTags = readTexts(body.tags)
    .filter((tag) => ratingTagTexts.includes(tag))
    .join(',')
  const ratingComment = comment && readWords(comment, '评价', 200)
  const isSentAgain =
    call.rating === rating && call.ratingTags === ratingTags && call.ratingComment === ratingComment
  if (isSentAgain) return c.json(success())
  if (call.ratedAt) throw new Refusal('本次通话已评价')
  needJustEnded(call, '评价')
  Object.assign(call, { rating, ratingTags, ratingComment, ratedAt: daysAgo(0) })
  return c.json(success())
})

routes.post('/consult-calls/:id/dispute', async (c) => {
  const [body, call] = [await readBody(c), needOwnCall(c)]
  const disputeReason = readWords(body.reason, '申诉原因', 500)
  if (call.disputeReason === disputeReason) return c.json(success())
  if (call.disputedAt) throw new Refusal('本次通话已有申诉')
  needJustEnded(call, '申诉')
  Object.assign(call, { disputeReason, disputedAt: daysAgo(0), disputeStatus: 'PENDING' })
  waitForReview({
    id: `call-dispute-${call.id}`,
    targetType: 'CONSULT_CALL',
    title: '通话账单申诉',
    userId: needUser(c).id,
    approve: () => (call.disputeStatus = 'RESOLVED'),
    refuse: () => (call.disputeStatus = 'REJECTED'),
  })
  return c.json(success())
})

addPersonalData('orders', '连麦咨询', {
  read: (userId) =>
    listCallsOf(userId).map(({ type, status, durationSec, settledCoin, createdAt }) => ({
      type,
      status,
      durationSec,
      settledCoin,
      createdAt,
    })),
})
