import { currentUser, needUser, practitionerId } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { type Context, Hono } from 'hono'
import { buildEntryUrl } from './legacySite/visitors'

/** Says that the chart tools run in the app; in another mode people are sent to the old web site. */
export const chartRuntime = keep(() => ({ mode: 'native', legacyAvailable: true }))

const openSite = (c: Context, place: { station?: string; to?: 'my' } = {}) =>
  c.json(success({ mode: chartRuntime.records.mode, url: buildEntryUrl(currentUser(c)?.id, place) }))

export const routes = new Hono()

routes.get('/legacy-paipan/runtime', (c) => c.json(success(chartRuntime.records)))
routes.get('/legacy-paipan/entry', (c) => openSite(c))
routes.get('/legacy-paipan/launch', (c) => openSite(c))
routes.get('/legacy-paipan/account', (c) => {
  needUser(c)
  return openSite(c, { to: 'my' })
})
routes.get('/legacy-paipan/station/:id/entry', (c) => openSite(c, { station: c.req.param('id') }))

/** For our own people. */
routes.get('/legacy-paipan/native-qa/access', (c) =>
  c.json(success({ allowed: currentUser(c)?.id === practitionerId })),
)
