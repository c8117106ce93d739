import { describePerson, memberId, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { type Context, Hono } from 'hono'
import { isPast, needCompetition } from './competitions'
import { needAdmission } from './entries'

export const routes = new Hono()

interface Pass {
  roundId: string
  userId: string
  token: string
  status: 'ISSUED' | 'CHECKED_IN'
  /** Of the try that has checked it in. */
  requestId?: string
}

const passes = keep((): Pass[] => [
  { roundId: '7104-2', userId: memberId, token: 'K7MD-4XQ9-T2HW', status: 'ISSUED' },
])
addPersonalData('learning', 'competitionPasses', ownRecords(passes, ['token']))

/** Short enough to be read out, and without characters that look alike. */
function newToken(): string {
  const characters = '23456789ABCDEFGHJKLMNPQRSTUVWXYZ'
  const drawn = Array.from(
    crypto.getRandomValues(new Uint8Array(12)),
    (byte) => characters[byte % characters.length],
  )
  return drawn.join('').replace(/(.{4})(?=.)/g, '$1-')
}
const toBare = (token: string) => token.replace(/[\s-]/g, '').toUpperCase()

function needVenue(c: Context) {
  const contest = needCompetition(c.req.param('id') ?? '')
  const round = contest.rounds.find(({ id }) => id === c.req.param('roundId'))
  if (!round?.event) throw new Refusal('本赛程没有线下场次', 404, 404)
  const { ownerId, ...place } = round.event
  const event = {
    ...place,
    stationName: describePerson(ownerId).nickname,
    startTime: round.startAt,
    endTime: round.endAt,
  }
  return { contest, round, ownerId, event }
}

function needFinalist(c: Context) {
  const userId = needUser(c).id
  const { contest, round, event } = needVenue(c)
  needAdmission(contest, round, userId)
  return {
    userId,
    round,
    event,
    pass: passes.records.find((one) => one.roundId === round.id && one.userId === userId),
  }
}

const venue = '/competitions/:id/offline-rounds/:roundId'

routes.get(venue, (c) => {
  const { round, event } = needVenue(c)
  return c.json(success({ title: round.title, event }))
})

routes.get(`${venue}/my-pass`, (c) => {
  const { event, pass } = needFinalist(c)
  return c.json(success({ event, pass }))
})

routes.post(`${venue}/my-pass`, (c) => {
  const { userId, round, pass } = needFinalist(c)
  if (isPast(round.endAt)) throw new Refusal('本场已结束')
  if (!pass) passes.records.push({ roundId: round.id, userId, token: newToken(), status: 'ISSUED' })
  return c.json(success())
})

routes.post(`${venue}/check-in`, async (c) => {
  const user = needUser(c)
  const { round, ownerId } = needVenue(c)
  if (user.id !== ownerId) throw new Refusal('只有承办驿站的负责人可以核销', 403, 403)
  const body = await readBody(c)
  const token = toBare(readText(body.token))
  const requestId = readText(body.requestId)
  const pass = passes.records.find((one) => one.roundId === round.id && toBare(one.token) === token)
  if (!pass) throw new Refusal('凭证无效，或不属于本赛程')
  if (requestId && pass.requestId === requestId) return c.json(success())
  if (pass.status === 'CHECKED_IN')
    throw new Refusal(`${describePerson(pass.userId).nickname}的凭证已核销，不能再次使用`)
  if (isPast(round.endAt)) throw new Refusal('本场已结束')
  Object.assign(pass, { status: 'CHECKED_IN', requestId })
  return c.json(success())
})
