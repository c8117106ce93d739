import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { describeRoom } from '@server/live/rooms/describeRoom'
import { startRoom } from '@server/live/rooms/life'
import { findRoom, listRoomsOf, needOwnRoom } from '@server/live/rooms/rooms'
import { type Context, Hono } from 'hono'
import './encoderDesk'
import { describeStream, encodings, isConnected, setConnected, takesEncoder } from './encoders'
import { issuePushAddress } from './streamKeys'

export const routes = new Hono()

function needObsRoom(c: Context) {
  const room = needOwnRoom(c.req.param('id') ?? '', needUser(c).id)
  if (room.orientation !== 'landscape') throw new Refusal('这是手机直播间，无需 OBS 推流')
  return room
}

routes.get('/live/rooms/:id/stream-urls', (c) => {
  const room = needObsRoom(c)
  return c.json(success(takesEncoder(room) ? issuePushAddress(room) : {}))
})

routes.get('/live/rooms/:id/stream-status', (c) => c.json(success(describeStream(needObsRoom(c)))))

routes.put('/live/rooms/:id/start-obs', (c) => {
  const room = needObsRoom(c)
  if (room.status === 'WAITING' && !isConnected(room)) throw new Refusal('尚未检测到 OBS 推流')
  startRoom(room)
  return c.json(success(describeRoom(room, room.hostId)))
})

routes.get('/live/stream-config', (c) => {
  const own = listRoomsOf(needUser(c).id).filter(takesEncoder)
  const room = own.find(({ status }) => status === 'LIVING') ?? own.at(0)
  const address = room && issuePushAddress(room)
  const { resolution, bitrate, fps } = encodings[room?.quality ?? 'basic']
  return c.json(
    success({
      roomId: room?.id,
      roomTitle: room?.title,
      streamUrl: address?.serverUrl,
      streamKey: address?.streamKey,
      playUrl: room?.stream.hls,
      recommendedSettings: { resolution, bitrate: `${bitrate} Kbps`, fps, encoder: 'x264' },
    }),
  )
})

routes.post('/dev/encoder/:id', async (c) => {
  const { answer } = await c.req.parseBody()
  const room = findRoom(c.req.param('id'))
  if (!room || !takesEncoder(room)) throw new Refusal('这个直播间不接受推流', 404, 404)
  setConnected(room, answer === 'connect')
  return c.redirect('/api/v1/dev/desk', 303)
})
