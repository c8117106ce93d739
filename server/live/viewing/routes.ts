import { describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { streamAddress } from '@server/catalogue/films'
import { type CatalogueLive, lives } from '@server/catalogue/lives'
import { isOnShelf } from '@server/catalogue/shelves'
import { Hono } from 'hono'

const sentStatus = { live: 'LIVING', upcoming: 'WAITING', replay: 'ENDED' }

const describeRoom = ({ id, title, hostId, status, viewerCount }: CatalogueLive) => ({
  id,
  title,
  user: describePerson(hostId),
  status: sentStatus[status],
  viewCount: viewerCount,
})

export const routes = new Hono()

routes.get('/live/rooms', (c) => {
  const { items, ...page } = cutPage(
    c,
    lives.records.filter(({ id }) => isOnShelf(c.req.query('circleId'), id)),
  )
  return c.json(success({ rooms: items.map(describeRoom), ...page }))
})

routes.get('/live/my-rooms', (c) => {
  const { id } = needUser(c)
  return c.json(success({ rooms: lives.records.filter(({ hostId }) => hostId === id).map(describeRoom) }))
})

routes.get('/live/rooms/:id/play-url', (c) => {
  const room = lives.records.find(({ id }) => id === c.req.param('id'))
  if (room?.status !== 'live') throw new Refusal('直播尚未开始')
  return c.json(success({ hls: streamAddress }))
})
