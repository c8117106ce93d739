import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { needRequestId, readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { needRole } from '@server/circles/browse/memberships'
import { describeRoom } from '@server/live/rooms/describeRoom'
import { addRoom, startRoom } from '@server/live/rooms/life'
import { findRoom, needOwnRoom } from '@server/live/rooms/rooms'
import { Hono } from 'hono'
import { publisherRoles } from '@/circles/browse/roles'
import { buyPackage, describeQuota, qualityPackages } from './minutes'
import { readRoomDraft } from './roomDraft'

export const routes = new Hono()

/** The ids of the rooms, by host and request. */
const made = keep(() => new Map<string, string>())

routes.post('/live/rooms', async (c) => {
  const host = needUser(c)
  const body = await readBody(c)
  const request = readText(body.requestId) && `${host.id}:${body.requestId}`
  const known = findRoom(made.records.get(request) ?? '')
  if (known) return c.json(success(describeRoom(known, host.id)))
  const circleId = readText(body.circleId)
  needRole(circleId, host.id, publisherRoles)
  const visibility = body.visibility === 'PLATFORM' ? 'PLATFORM' : 'CIRCLE_ONLY'
  if (visibility === 'PLATFORM' && !host.identityVerified)
    throw new Refusal('全平台发布需先完成实名认证，或改为仅本圈可见', 403, 403)
  const room = addRoom({ ...readRoomDraft(body), hostId: host.id, circleId, visibility })
  if (request) made.records.set(request, room.id)
  return c.json(success(describeRoom(room, host.id)))
})

routes.put('/live/rooms/:id', async (c) => {
  const body = await readBody(c)
  const room = needOwnRoom(c.req.param('id'), needUser(c).id)
  if (room.status !== 'WAITING') throw new Refusal('仅待开播的直播可以编辑')
  Object.assign(room, readRoomDraft(body))
  return c.json(success(describeRoom(room, room.hostId)))
})

routes.put('/live/rooms/:id/start', (c) => {
  const room = needOwnRoom(c.req.param('id'), needUser(c).id)
  if (room.orientation === 'landscape') throw new Refusal('电脑直播请在 OBS 开播流程中开播')
  startRoom(room)
  return c.json(success(describeRoom(room, room.hostId)))
})

routes.get('/live/quality-packages', (c) => c.json(success(qualityPackages)))

routes.get('/live/quota', (c) => c.json(success(describeQuota(needUser(c).id))))

routes.post('/live/quality-packages/:id/purchase', async (c) => {
  const { id: userId } = needUser(c)
  buyPackage(userId, c.req.param('id'), needRequestId(await readBody(c)))
  return c.json(success(describeQuota(userId)))
})
