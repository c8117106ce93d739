import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { listOpenStations } from '@server/business/offline/stations'
import { listTeachers } from '@server/business/offline/teachers'
import { listCatalogue } from '@server/catalogue/catalogue'
import { describeRecommended } from '@server/feeds/feeds'
import { Hono } from 'hono'

export const routes = new Hono()

// The online courses of those who teach in the city, and the mall's goods that can be seen there.
routes.get('/recommend/same_city', (c) => {
  const stations = listOpenStations(c.req.query('city') ?? '')
  const lecturers = new Set(stations.flatMap(({ id }) => listTeachers(id)).map(({ userId }) => userId))
  const goods = new Set(stations.flatMap(({ shownGoodsIds }) => shownGoodsIds))
  const { items } = cutPage(c, [
    ...listCatalogue('course').filter(({ author }) => author && lecturers.has(author.id)),
    ...listCatalogue('product').filter(({ id }) => goods.has(id)),
  ])
  return c.json(success({ recommendId: crypto.randomUUID(), items: items.map(describeRecommended) }))
})
