import { currentUser, describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { streamAddress } from '@server/catalogue/films'
import { type CatalogueLive, lives } from '@server/catalogue/lives'
import { isOnShelf } from '@server/catalogue/shelves'
import { Hono } from 'hono'
import type { LiveRoom } from '@/content/live/liveRoom'
import { describeBooking, setBooking } from './bookings'

const sentStatus = { live: 'LIVING', upcoming: 'WAITING', replay: 'ENDED' }

function describeRoom(room: CatalogueLive, userId?: string): LiveRoom {
  const { id, title, hostId, status, scheduledTime, viewerCount, productIds } = room
  const { booked, bookingCount } = describeBooking(room, userId)
  return {
    id,
    title,
    user: describePerson(hostId),
    status: sentStatus[status],
    startTime: scheduledTime,
    onlineCount: status === 'live' ? viewerCount : 0,
    viewCount: viewerCount,
    bookingCount,
    isBooked: booked,
    _count: { products: productIds.length },
  }
}

function findRoom(id: string): CatalogueLive {
  const room = lives.records.find((one) => one.id === id)
  if (!room) throw new Refusal('直播间不存在', 404, 404)
  return room
}

export const routes = new Hono()

routes.get('/live/rooms', (c) => {
  const { items, ...page } = cutPage(
    c,
    lives.records.filter(({ id }) => isOnShelf(c.req.query('circleId'), id)),
  )
  const userId = currentUser(c)?.id
  return c.json(success({ rooms: items.map((room) => describeRoom(room, userId)), ...page }))
})

routes.get('/live/my-rooms', (c) => {
  const { id } = needUser(c)
  return c.json(
    success({
      rooms: lives.records.filter(({ hostId }) => hostId === id).map((room) => describeRoom(room, id)),
    }),
  )
})

routes.get('/live/rooms/:id/play-url', (c) => {
  const room = lives.records.find(({ id }) => id === c.req.param('id'))
  if (room?.status !== 'live') throw new Refusal('直播尚未开始')
  return c.json(success({ hls: streamAddress }))
})

routes.on(['POST', 'DELETE'], '/live/rooms/:id/book', (c) => {
  const { id: userId } = needUser(c)
  const room = findRoom(c.req.param('id'))
  setBooking(room, userId, c.req.method === 'POST')
  return c.json(success(describeBooking(room, userId)))
})
