import { Refusal, success } from '@server/base/answers'
import { streamAddress } from '@server/catalogue/films'
import { lives } from '@server/catalogue/lives'
import { Hono } from 'hono'

export const routes = new Hono()

routes.get('/live/rooms/:id/play-url', (c) => {
  const room = lives.records.find(({ id }) => id === c.req.param('id'))
  if (room?.status !== 'live') throw new Refusal('直播尚未开始')
  return c.json(success({ hls: streamAddress }))
})
