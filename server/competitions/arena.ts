import { classicistId, memberId, needUser, poetId, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { type Context, Hono } from 'hono'

export const routes = new Hono()

const matches = keep(() => [
  { id: 'pk-1', competitionId: '7102', hostId: classicistId, status: 'RUNNING' },
  { id: 'pk-2', competitionId: '7102', hostId: classicistId, status: 'WAITING' },
])

const seats = keep(() => [
  { matchId: 'pk-1', userId: readerId, status: 'INVITED' },
  { matchId: 'pk-1', userId: memberId, status: 'JOINED' },
  { matchId: 'pk-2', userId: readerId, status: 'INVITED' },
  { matchId: 'pk-2', userId: poetId, status: 'INVITED' },
])
addPersonalData('learning', 'competitionMatches', ownRecords(seats))

function needMatch(c: Context) {
  const userId = needUser(c).id
  const match = matches.records.find(
    ({ id, competitionId }) => id === c.req.param('sessionId') && competitionId === c.req.param('id'),
  )
  if (!match) throw new Refusal('本场比赛不存在', 404, 404)
  const seat = seats.records.find((one) => one.matchId === match.id && one.userId === userId)
  if (!seat && match.hostId !== userId) throw new Refusal('你不在本场的参赛名单中', 403, 403)
  return { match, seat }
}

const session = '/competitions/:id/live-pk-sessions/:sessionId'

routes.get(session, (c) => {
  const { match, seat } = needMatch(c)
  return c.json(
    success({
      id: match.id,
      status: match.status,
      role: seat ? 'PARTICIPANT' : 'HOST',
      participantStatus: seat?.status,
    }),
  )
})

for (const [step, status] of Object.entries({ join: 'JOINED', leave: 'LEFT' }))
  routes.post(`${session}/${step}`, (c) => {
    const { match, seat } = needMatch(c)
    if (!seat) throw new Refusal('主持人无需登记')
    if (match.status !== 'RUNNING') throw new Refusal('本场不在进行中')
    seat.status = status
    return c.json(success())
  })

routes.post(`${session}/end`, (c) => {
  const { match, seat } = needMatch(c)
  if (seat) throw new Refusal('只有主持人可以结束本场', 403, 403)
  if (match.status === 'WAITING') throw new Refusal('本场尚未开始')
  match.status = 'ENDED'
  return c.json(success())
})
