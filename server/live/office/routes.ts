import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readWords } from '@server/base/readBody'
import { removeRoom } from '@server/live/rooms/life'
import { listRoomsOf, needOwnRoom, type Room } from '@server/live/rooms/rooms'
import { readProductIds } from '@server/live/studio/roomDraft'
import { describeProduct, findProduct } from '@server/shop/products'
import { Hono } from 'hono'
import { longestReply } from '@/live/office/reviewFilters'
import { describeEarnings } from './earnings'
import {
  compareWithPrevious,
  describeGenders,
  describeOverview,
  describeReport,
  listTrend,
  sumGifts,
  sumSales,
} from './figures'
import './hostNews'
import { describeReviews, replyToReview } from './reviews'
import { saveSettings, settingsOf } from './settings'
import { describeTeam } from './team'

export const routes = new Hono()

routes.delete('/live/rooms/:id', (c) => {
  removeRoom(needOwnRoom(c.req.param('id'), needUser(c).id))
  return c.json(success())
})

routes.put('/live/rooms/:id/products', async (c) => {
  const { productIds } = await readBody(c)
  const room = needOwnRoom(c.req.param('id'), needUser(c).id)
  room.productIds = readProductIds(productIds)
  room.featuredProductId = room.productIds.find((id) => id === room.featuredProductId)
  return c.json(success())
})

const roomFigures: Record<string, (room: Room) => object> = {
  'dashboard/overview': describeOverview,
  'dashboard/trends': (room) => ({ trends: listTrend(room) }),
  'dashboard/products': (room) => ({ products: sumSales(room) }),
  'dashboard/interactions': (room) => ({ giftsByType: sumGifts(room) }),
  'dashboard/audience': (room) => ({ gender: describeGenders(room) }),
  report: (room) => ({ summary: describeReport(room) }),
  compare: compareWithPrevious,
}

for (const [name, describe] of Object.entries(roomFigures))
  routes.get(`/live/rooms/:id/${name}`, (c) =>
    c.json(success(describe(needOwnRoom(c.req.param('id') ?? '', needUser(c).id)))),
  )

routes.get('/live/products', (c) => {
  const offered = new Set(listRoomsOf(needUser(c).id).flatMap(({ productIds }) => productIds))
  const items = [...offered].flatMap((id) => {
    const product = findProduct(id)
    if (!product) return []
    const { title, cover, effectivePrice: price, stock, salesCount } = describeProduct(product)
    return { id, name: title, cover, price, stock, sold: salesCount }
  })
  return c.json(success({ items }))
})

routes.get('/live/earnings', (c) => c.json(success(describeEarnings(needUser(c).id, c.req.query('range')))))

routes.get('/live/team', (c) => c.json(success(describeTeam(needUser(c).id))))

routes.get('/live/settings', (c) => c.json(success(settingsOf(needUser(c).id))))

routes.put('/live/settings', async (c) => {
  saveSettings(needUser(c).id, await readBody(c))
  return c.json(success())
})

routes.get('/live/reviews', (c) => c.json(success(describeReviews(needUser(c).id, c.req.query('filter')))))

routes.post('/live/reviews/:id/reply', async (c) => {
  const { id: hostId } = needUser(c)
  replyToReview(hostId, c.req.param('id'), readWords((await readBody(c)).reply, '回复内容', longestReply))
  return c.json(success())
})
