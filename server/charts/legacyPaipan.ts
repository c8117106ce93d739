import { currentUser, needUser, practitionerId } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { type Context, Hono } from 'hono'

/** Says that the chart tools run in the app; in another mode people are sent to the old web site. */
export const chartRuntime = keep(() => ({ mode: 'native', legacyAvailable: false }))

const site = 'https://paipan.example.com'

const openSite = (c: Context, place: string) =>
  c.json(success({ mode: chartRuntime.records.mode, url: site + place }))

export const routes = new Hono()

routes.get('/legacy-paipan/runtime', (c) => c.json(success(chartRuntime.records)))
routes.get('/legacy-paipan/entry', (c) => openSite(c, '/tools'))
routes.get('/legacy-paipan/launch', (c) => openSite(c, '/tools'))
routes.get('/legacy-paipan/account', (c) => openSite(c, `/accounts/${needUser(c).id}`))
routes.get('/legacy-paipan/station/:id/entry', (c) =>
  openSite(c, `/stations/${encodeURIComponent(c.req.param('id'))}`),
)

/** For our own people. */
routes.get('/legacy-paipan/native-qa/access', (c) =>
  c.json(success({ allowed: currentUser(c)?.id === practitionerId })),
)
