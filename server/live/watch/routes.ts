import { currentUser, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { describeComment, listComments } from '@server/content/comments'
import { countShownOnline } from '@server/live/office/settings'
import { markAbsent, markPresent } from '@server/live/rooms/audience'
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
  return c.json(success({ onlineCount: countShownOnline(room, viewerId) }))
})

routes.post('/live/rooms/:id/presence/leave', async (c) => {
  const viewerId = await readViewerId(c)
  const room = askedRoom(c)
  markAbsent(room, viewerId)
  return c.json(success({ onlineCount: countShownOnline(room, viewerId) }))
})

/** How far somebody has watched. */
const watched = keep((): { id: string; userId: string; roomId: string; positionSeconds: number }[] => [])
addPersonalData('learning', 'livesWatched', ownRecords(watched))

const findWatched = (userId: string, roomId: string) =>
  watched.records.find((one) => one.userId === userId && one.roomId === roomId)

routes.get('/live/rooms/:id/watch-progress', (c) => {
  const { positionSeconds = 0 } = findWatched(needUser(c).id, askedRoom(c).id) ?? {}
  return c.json(success({ positionSeconds }))
})

routes.put('/live/rooms/:id/watch-progress', async (c) => {
  const [userId, roomId] = [needUser(c).id, askedRoom(c).id]
  const positionSeconds = readWhole((await readBody(c)).positionSeconds, 0, 86_400) ?? 0
  const known = findWatched(userId, roomId)
  if (known) known.positionSeconds = positionSeconds
  else watched.records.push({ id: crypto.randomUUID(), userId, roomId, positionSeconds })
  return c.json(success({ positionSeconds }))
})

/** No host of ours has prepared any. */
routes.get('/live/rooms/:id/slides', (c) => {
  askedRoom(c)
  return c.json(success({ slides: [] }))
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
