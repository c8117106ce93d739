import { currentUser, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText } from '@server/base/readBody'
import { describeComment, listComments } from '@server/content/comments'
import { countOnline, markAbsent, markPresent } from '@server/live/rooms/audience'
import { countFigures, recordEvent } from '@server/live/rooms/events'
import { giftCatalogue } from '@server/live/rooms/giftCatalogue'
import { needOnAir, needRoom, roomTarget } from '@server/live/rooms/rooms'
import { type Context, Hono } from 'hono'
import { describePreference, saveLimits } from './giftLimits'
import { giveOnce } from './gifts'
import { describeWatchContext, needMayLike } from './rights'
import './sales'

export const routes = new Hono()

const askedRoom = (c: Context) => needRoom(c.req.param('id') ?? '', currentUser(c)?.id)

/** A person counts once, however many pages they have open; a visitor by the page. */
async function readViewerId(c: Context): Promise<string> {
  const pageId = readText((await readBody(c)).clientSessionId)
  if (!/^[\w-]{8,64}$/.test(pageId)) throw new Refusal('缺少观看编号')
  return currentUser(c)?.id ?? `visitor:${pageId}`
}

routes.get('/live/rooms/:id/watch-context', (c) =>
  c.json(success(describeWatchContext(askedRoom(c), currentUser(c)?.id))),
)

routes.get('/live/rooms/:id/comments', (c) => {
  const userId = currentUser(c)?.id
  const { items, ...page } = cutPage(c, listComments(roomTarget(askedRoom(c)), userId))
  return c.json(success({ comments: items.map((one) => describeComment(one, userId)), ...page }))
})

routes.post('/live/rooms/:id/presence', async (c) => {
  const viewerId = await readViewerId(c)
  const room = askedRoom(c)
  needOnAir(room)
  markPresent(room, viewerId)
  return c.json(success({ onlineCount: countOnline(room) }))
})

routes.post('/live/rooms/:id/presence/leave', async (c) => {
  const viewerId = await readViewerId(c)
  const room = askedRoom(c)
  markAbsent(room, viewerId)
  return c.json(success({ onlineCount: countOnline(room) }))
})

routes.post('/live/rooms/:id/like', (c) => {
  const { id: userId } = needUser(c)
  const room = askedRoom(c)
  needMayLike(room, userId)
  recordEvent(room, userId, { kind: 'like', count: 1 })
  return c.json(success({ likeCount: countFigures(room).likes }))
})

routes.get('/live/gifts', (c) => c.json(success(giftCatalogue)))

routes.post('/live/rooms/:id/gifts', async (c) =>
  c.json(success(giveOnce(needUser(c), c.req.param('id'), await readBody(c)))),
)

routes.get('/live/gift-spending-preference', (c) => c.json(success(describePreference(needUser(c)))))

routes.put('/live/gift-spending-preference', async (c) => {
  const user = needUser(c)
  saveLimits(user, await readBody(c))
  return c.json(success(describePreference(user)))
})
