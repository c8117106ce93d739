import { Hono } from 'hono'
import { Refusal, success } from './answers'
import { lives } from './catalogue/lives'
import { streamAddress } from './films'

export const live = new Hono()

live.get('/live/rooms/:id/play-url', (c) => {
  const room = lives.records.find(({ id }) => id === c.req.param('id'))
  if (room?.status !== 'live') throw new Refusal('直播尚未开始')
  return c.json(success({ hls: streamAddress }))
})
