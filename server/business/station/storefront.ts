import { currentUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { findStationOfCustomer } from '@server/business/partners/customers'
import { findReferringStation, findStation, needOpenStation } from '@server/business/partners/stations'
import { recordVisit } from '@server/business/partners/visits'
import { Hono } from 'hono'
import { listBoards, listSlots } from './pins'

export const routes = new Hono()

routes.get('/station/brand/:code/template', (c) => {
  const { id, code, name, logo, intro, themeColor, templateId } = needOpenStation(c.req.param('code'))
  return c.json(success({ id, code, name, logo, intro, themeColor, template: { id: templateId } }))
})

routes.get('/station/brand/:code/pinned', (c) => {
  const station = needOpenStation(c.req.param('code'))
  const user = currentUser(c)
  if (user) recordVisit(user.id, station)
  return c.json(success(listBoards(station)))
})

/** A customer sees their station's choice, anybody else that of the link they came by, a master without one their own. */
routes.get('/public/station-pinned', (c) => {
  const userId = currentUser(c)?.id
  const station = [findStationOfCustomer(userId)?.code, c.req.query('ref'), userId]
    .map((referrer) => findReferringStation(referrer))
    .find(Boolean)
  if (!station) return c.json(success({ items: [] }))
  const items = listSlots(station, c.req.query('board') ?? '').flatMap(({ content }) => content ?? [])
  return c.json(success({ station: { id: station.id, name: station.name, userId: station.userId }, items }))
})

routes.post('/commission/channel-click', async (c) => {
  const user = currentUser(c)
  const station = findStation(readText((await readBody(c)).subjectId))
  if (user && station) recordVisit(user.id, station)
  return c.json(success())
})
