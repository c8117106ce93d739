import { success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { readWhole } from '@server/base/readBody'
import { daysAgo, keepShared } from '@server/base/records'
import { listCommissions, sumCommissions } from '@server/business/partners/commissions'
import { listBindings } from '@server/business/partners/customers'
import { firstSales } from '@server/business/partners/firstSales'
import { needOwnStation, type Station } from '@server/business/partners/stations'
import { trackedBatches } from '@server/core/system'
import { Hono } from 'hono'

export const routes = new Hono()

routes.get('/station/dashboard/trends', (c) => {
  const commissions = listCommissions(needOwnStation(c))
  const trends = Array.from({ length: 30 }, (_, index) => {
    const date = toBeijingDate(daysAgo(29 - index))
    const ofDay = commissions.filter(({ createdAt }) => toBeijingDate(createdAt) === date)
    return { date, earned: sumCommissions(ofDay, 'earned') }
  })
  return c.json(success({ trends }))
})

/** From before the server started: a few for each sale. */
const pastClicks = keepShared<{ id: string; stationId: string; createdAt: string; count: number }>()
pastClicks.sow(() =>
  firstSales().map(({ orderId, stationId, createdAt }, index) => ({
    id: orderId,
    stationId,
    createdAt,
    count: 1 + (index % 4),
  })),
)

function countClicks({ id, code, userId }: Station, since: string): number {
  const names = [code, userId].map((name) => name.toUpperCase())
  const told = trackedBatches.records
    .flatMap(({ events }) => events)
    .filter(
      ({ action, payload, ts }) =>
        action === 'ref_click' &&
        ts >= Date.parse(since) &&
        names.includes(String(payload?.ref).toUpperCase()),
    )
  return pastClicks.records
    .filter(({ stationId, createdAt }) => stationId === id && createdAt >= since)
    .reduce((sum, { count }) => sum + count, told.length)
}

routes.get('/track/funnel', (c) => {
  const station = needOwnStation(c)
  const days = readWhole(c.req.query('days'), 1, 365) ?? 30
  const since = daysAgo(days)
  const newcomers = listBindings(station).filter(({ boundAt }) => boundAt >= since)
  const buyerIds = new Set(listCommissions(station).map(({ buyerId }) => buyerId))
  const buyers = newcomers.filter(({ id }) => buyerIds.has(id)).length
  return c.json(
    success({ days, clicks: countClicks(station, since), registrations: newcomers.length, buyers }),
  )
})
