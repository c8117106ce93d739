import { currentUser, needAccount, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { issueTicket, mayEnter } from '@server/live/broadcast/rtcRooms'
import { isMuted } from '@server/live/console/moderation'
import { maySee, needOnAir, needOwnRoom, needRoom } from '@server/live/rooms/rooms'
import { Hono } from 'hono'
import { type RtcConfig, seatActions, seatPositions } from '@/live/seats/micSeat'
import {
  addSeat,
  describeSeat,
  findSeat,
  listSeats,
  manageSeat,
  noteReady,
  removeSeat,
  rtcUserIdOf,
} from './seats'

export const routes = new Hono()

const readMode = (sent: unknown) => (sent === 'VIDEO' ? sent : 'AUDIO')
const readPosition = (sent: unknown) => readWhole(sent, 1, seatPositions.length)

/** Who has applied, or was invited, is between them and the host. */
routes.get('/live/rooms/:id/mics', (c) => {
  const userId = currentUser(c)?.id
  const room = needRoom(c.req.param('id'), userId)
  const shown = listSeats(room).filter(
    (seat) => seat.status !== 'PENDING' || [seat.userId, room.hostId].includes(userId ?? ''),
  )
  return c.json(success(shown.map(describeSeat)))
})

routes.post('/live/rooms/:id/mics', async (c) => {
  const { id: userId } = needUser(c)
  const { mediaMode, position } = await readBody(c)
  const room = needRoom(c.req.param('id'), userId)
  if (isMuted(room, userId)) throw new Refusal('你已被主播禁言，不能申请连麦', 403, 403)
  const seat = addSeat(
    room,
    { userId, mediaMode: readMode(mediaMode), source: 'APPLY' },
    readPosition(position),
  )
  return c.json(success(describeSeat(seat)))
})

routes.post('/live/rooms/:id/mics/invite', async (c) => {
  const room = needOwnRoom(c.req.param('id'), needUser(c).id)
  const body = await readBody(c)
  const { id: userId } = needAccount(readText(body.userId))
  if (!maySee(room, userId)) throw new Refusal('对方无法进入这个直播间')
  const wish = { userId, mediaMode: readMode(body.mediaMode), source: 'INVITE' } as const
  return c.json(success(describeSeat(addSeat(room, wish, readPosition(body.position)))))
})

routes.put('/live/rooms/:id/mics/invite/respond', async (c) => {
  const { id: userId } = needUser(c)
  const { action } = await readBody(c)
  const room = needRoom(c.req.param('id'), userId)
  const seat = findSeat(room, userId)
  if (seat?.source !== 'INVITE') throw new Refusal('邀请已取消', 404, 404)
  if (action !== 'ACCEPT') removeSeat(room, userId)
  else if (seat.status === 'PENDING') seat.status = 'OCCUPIED'
  return c.json(success(describeSeat(seat)))
})

routes.put('/live/rooms/:id/mics/manage', async (c) => {
  const room = needOwnRoom(c.req.param('id'), needUser(c).id)
  const body = await readBody(c)
  const action = seatActions.find((one) => one === body.action)
  if (!action) throw new Refusal('不支持的连麦操作')
  manageSeat(room, readText(body.userId), action)
  return c.json(success())
})

routes.put('/live/rooms/:id/mics/ready', (c) => {
  const { id: userId } = needUser(c)
  noteReady(needRoom(c.req.param('id'), userId), userId)
  return c.json(success())
})

routes.delete('/live/rooms/:id/mics/:userId', (c) => {
  const { id: userId } = needUser(c)
  if (c.req.param('userId') !== userId) throw new Refusal('只能结束自己的连麦', 403, 403)
  removeSeat(needRoom(c.req.param('id'), userId), userId)
  return c.json(success())
})

routes.get('/live/rooms/:id/rtc-config', (c) => {
  const { id: userId } = needUser(c)
  const room = needRoom(c.req.param('id'), userId)
  needOnAir(room)
  const isHost = userId === room.hostId
  const seat = findSeat(room, userId)
  if (!mayEnter(room, userId)) throw new Refusal('上麦后才能进入连麦房间', 403, 403)
  const mediaMode = seat?.mediaMode ?? 'VIDEO'
  const config: RtcConfig = {
    sdkAppId: 1_400_000_001,
    userId: rtcUserIdOf(userId),
    userSig: issueTicket(room, userId),
    strRoomId: `room_${room.id}`,
    privateMapKey: crypto.randomUUID(),
    streamId: isHost ? `room_${room.id}` : '',
    role: isHost ? 'HOST' : 'GUEST',
    mediaMode,
    canPublishVideo: mediaMode === 'VIDEO',
    // Also from a muted seat, whose guest must be heard again when the host says so. The room itself silences them.
    canPublishAudio: true,
    hostTrtcUserId: rtcUserIdOf(room.hostId),
    hostUserId: room.hostId,
  }
  return c.json(success(config))
})
