import { currentUser, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { needOnAir, needOwnRoom, needRoom } from '@server/live/rooms/rooms'
import { type Context, Hono } from 'hono'
import { signatureHeader } from '@/platform/rtc/roomReports'
import { addPiece, describePlayback, findBroadcast, renewLease, withdrawLease } from './broadcasts'
import { writePlaylist } from './playlist'
import { dropTicket, exchangeReports, needTicket } from './rtcRooms'

/** Under /dev/rtc the stand-in plays the cloud's real-time service, and the network that brings its picture to viewers. */
export const routes = new Hono()

routes.get('/live/rooms/:id/play-url', (c) => {
  const room = needRoom(c.req.param('id'), currentUser(c)?.id)
  needOnAir(room)
  return c.json(success(describePlayback(room)))
})

routes.put('/live/rooms/:id/host/ready', (c) => {
  const room = needOwnRoom(c.req.param('id'), needUser(c).id)
  needOnAir(room)
  return c.json(success({ active: renewLease(room) }))
})

routes.delete('/live/rooms/:id/host/ready', (c) => {
  withdrawLease(needOwnRoom(c.req.param('id'), needUser(c).id))
  return c.json(success())
})

const readSignature = (c: Context) => c.req.header(signatureHeader) ?? ''

routes.post('/dev/rtc/report', async (c) => {
  const { visit, hasVideo, descriptions } = await readBody(c)
  const report = { visit: readText(visit), hasVideo: hasVideo === true, descriptions: Object(descriptions) }
  return c.json(success(exchangeReports(readSignature(c), report)))
})

routes.post('/dev/rtc/leave', (c) => c.json(success(dropTicket(readSignature(c)))))

routes.post('/dev/rtc/takes/:take', async (c) => {
  const piece = new Uint8Array(await c.req.arrayBuffer())
  const { ticket, room } = needTicket(readSignature(c))
  if (ticket.userId !== room.hostId) throw new Refusal('只有主播可以推流', 403, 403)
  addPiece(room, c.req.param('take'), piece)
  return c.json(success())
})

const liveWindow = 8
const noPicture = () => new Refusal('还没有直播画面', 404, 404)

routes.get('/dev/rtc/streams/:key/:list{(live|replay)\\.m3u8}', (c) => {
  const broadcast = findBroadcast(c.req.param('key'))
  if (!broadcast?.segments.length) throw noPicture()
  const segments = broadcast.segments.slice(c.req.param('list') === 'live.m3u8' ? -liveWindow : 0)
  const headers = { 'Content-Type': 'application/vnd.apple.mpegurl', 'Cache-Control': 'no-store' }
  return c.body(writePlaylist(segments, broadcast.isOver), 200, headers)
})

routes.get('/dev/rtc/streams/:key/:kind{(heads|segments)}/:number', (c) => {
  const segments = findBroadcast(c.req.param('key'))?.segments
  const wanted = Number(c.req.param('number'))
  const bytes =
    c.req.param('kind') === 'heads'
      ? segments?.find(({ take }) => take.number === wanted)?.take.head
      : segments?.find(({ number }) => number === wanted)?.bytes
  if (!bytes) throw noPicture()
  return c.body(new Uint8Array(bytes), 200, { 'Content-Type': 'video/mp4' })
})
