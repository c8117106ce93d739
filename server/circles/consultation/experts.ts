import { currentUser, describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readWhole } from '@server/base/readBody'
import { type ExpertPrices, findCircle, type Membership, needCircle } from '@server/circles/browse/circles'
import { findMember, memberships, needRole, needVisibleCircle } from '@server/circles/browse/memberships'
import { type Context, Hono } from 'hono'
import { expertRoles, isExpertRole } from '@/circles/browse/roles'
import { hoursToAnswer, leastQuestionPrice, usualTimeoutHours } from '@/circles/consultation/pricing'

const closed: ExpertPrices = {
  questionPriceCoin: 0,
  peekPriceCoin: 0,
  callPricePerMinuteCoin: 0,
  questionTimeoutHours: usualTimeoutHours,
}

/** Somebody who is no expert there, or no longer, offers nothing. */
export function readPrices(circleId: string, userId: string): ExpertPrices {
  const member = findMember(circleId, userId)
  return (isExpertRole(member?.role) && member?.prices) || closed
}

/** Only its members know who answers and what is asked in a private circle. */
export const isHiddenFrom = (circleId: string, userId?: string) =>
  Boolean(findCircle(circleId)?.isPrivate) && !(userId && findMember(circleId, userId))

const listOffers = (c: Context, isWanted: (member: Membership) => boolean) =>
  memberships.records.filter(isWanted).flatMap(({ circleId, userId, role }) => {
    const [circle, prices] = [findCircle(circleId), readPrices(circleId, userId)]
    if (!circle || !(prices.questionPriceCoin || prices.callPricePerMinuteCoin)) return []
    if (isHiddenFrom(circleId, currentUser(c)?.id)) return []
    const { id, name, cover } = circle
    return {
      circleId,
      circle: { id, name, cover },
      userId,
      role,
      user: describePerson(userId),
      ...prices,
      questionTimeoutHours: hoursToAnswer(prices),
    }
  })

function readCoins(value: unknown, name: string): number {
  const coins = readWhole(value, 0, 100_000)
  if (coins === undefined) throw new Refusal(`${name}须为 0-100000 的整数`)
  return coins
}

export const routes = new Hono()

routes.get('/circles/:id/experts', (c) => {
  const { id } = needCircle(c.req.param('id'))
  return c.json(success(listOffers(c, ({ circleId }) => circleId === id)))
})

routes.get('/circles/experts/discover', (c) => {
  const [offset, limit] = [
    readWhole(c.req.query('offset'), 0, 100_000) ?? 0,
    readWhole(c.req.query('limit'), 1, 100) ?? 50,
  ]
  return c.json(success(listOffers(c, () => true).slice(offset, offset + limit)))
})

routes.get('/circles/expert-services/by-user/:id', (c) =>
  c.json(success(listOffers(c, ({ userId }) => userId === c.req.param('id')))),
)

routes.get('/circles/:id/expert/:userId', (c) => {
  const { id } = needVisibleCircle(c.req.param('id'), currentUser(c)?.id)
  const userId = c.req.param('userId')
  return c.json(success({ role: findMember(id, userId)?.role, ...readPrices(id, userId) }))
})

routes.post('/circles/:id/expert/config', async (c) => {
  const body = await readBody(c)
  const expert = needRole(c.req.param('id'), needUser(c).id, expertRoles)
  const questionPriceCoin = readCoins(body.questionPriceCoin, '提问价')
  const questionTimeoutHours = readWhole(body.questionTimeoutHours, 1, 720)
  if (questionPriceCoin && questionPriceCoin < leastQuestionPrice)
    throw new Refusal(`提问价最低 ${leastQuestionPrice} 金币；不接提问请设为 0`)
  if (!questionTimeoutHours) throw new Refusal('响应时限需在 1-720 小时')
  expert.prices = {
    questionPriceCoin,
    peekPriceCoin: readCoins(body.peekPriceCoin, '围观价'),
    callPricePerMinuteCoin: readCoins(body.callPricePerMinuteCoin, '连麦价'),
    questionTimeoutHours,
  }
  return c.json(success())
})
