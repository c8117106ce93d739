import { type Context, Hono } from 'hono'
import { currentUser, needUser, practitionerId } from './accounts'
import { success } from './answers'
import { keep } from './records'

/** Says that the chart tools run in the app; in another mode people are sent to the old web site. */
export const chartRuntime = keep(() => ({ mode: 'native', legacyAvailable: false }))

const site = 'https://paipan.example.com'

const openSite = (c: Context, place: string) =>
  c.json(success({ mode: chartRuntime.records.mode, url: site + place }))

export const legacyPaipan = new Hono()

legacyPaipan.get('/legacy-paipan/runtime', (c) => c.json(success(chartRuntime.records)))
legacyPaipan.get('/legacy-paipan/entry', (c) => openSite(c, '/tools'))
legacyPaipan.get('/legacy-paipan/launch', (c) => openSite(c, '/tools'))
legacyPaipan.get('/legacy-paipan/account', (c) => openSite(c, `/accounts/${needUser(c).id}`))
legacyPaipan.get('/legacy-paipan/station/:id/entry', (c) =>
  openSite(c, `/stations/${encodeURIComponent(c.req.param('id'))}`),
)

/** For our own people. */
legacyPaipan.get('/legacy-paipan/native-qa/access', (c) =>
  c.json(success({ allowed: currentUser(c)?.id === practitionerId })),
)
