import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { addComment } from '@server/content/comments'
import { postToRoom } from '@server/im/rooms'
import { openChatGroup } from '@server/live/rooms/describeRoom'
import { needOnAir, needOwnRoom, needRoom, roomTarget } from '@server/live/rooms/rooms'
import { useUpMinutes } from '@server/live/studio/minutes'
import { type Context, Hono } from 'hono'
import { describeConsole } from './describeConsole'
import './firstComments'
import { listMutedUsers, mute, rulesOf, setRules, unmute } from './moderation'

export const routes = new Hono()

const ownRoom = (c: Context) => needOwnRoom(c.req.param('id') ?? '', needUser(c).id)

routes.get('/live/console/:id', (c) => {
  const room = ownRoom(c)
  needOnAir(room)
  useUpMinutes(room)
  return c.json(success(describeConsole(room)))
})

routes.put('/live/rooms/:id/featured-product', async (c) => {
  const room = ownRoom(c)
  const productId = readText((await readBody(c)).productId)
  needOnAir(room)
  if (productId && !room.productIds.includes(productId)) throw new Refusal('这件商品不在本场直播中')
  room.featuredProductId = productId || undefined
  return c.json(success())
})

routes.get('/live/rooms/:id/muted-users', (c) => c.json(success(listMutedUsers(ownRoom(c)))))

routes.post('/live/rooms/:id/mute', async (c) => {
  const { userId, durationMinutes } = await readBody(c)
  mute(ownRoom(c), readText(userId), readWhole(durationMinutes, 1, 30 * 1440))
  return c.json(success())
})

routes.delete('/live/rooms/:id/mute/:userId', (c) => {
  unmute(ownRoom(c), c.req.param('userId'))
  return c.json(success())
})

routes.get('/live/rooms/:id/moderation-settings', (c) => c.json(success(rulesOf(ownRoom(c)))))

routes.put('/live/rooms/:id/moderation-settings', async (c) => {
  const room = ownRoom(c)
  const body = await readBody(c)
  const slowModeSeconds = readWhole(body.slowModeSeconds ?? 0, 0, 300)
  if (slowModeSeconds === undefined) throw new Refusal('发言间隔应在 0 到 300 秒之间')
  setRules(room, { slowModeSeconds, followersOnly: body.followersOnly === true })
  return c.json(success(rulesOf(room)))
})

routes.post('/live/rooms/:id/comment', async (c) => {
  const { id: userId } = needUser(c)
  const text = readText((await readBody(c)).content)
  const room = needRoom(c.req.param('id'), userId)
  needOnAir(room)
  const { id } = addComment(userId, roomTarget(room), text)
  postToRoom(openChatGroup(room), userId, { text })
  return c.json(success({ id }))
})
