import { success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { Hono } from 'hono'

/** Set one to true to see the notice of its pages. */
export const degradedServices = keep(() => ({ live: false, im: false, vod: false, ai: false, pay: false }))

export const routes = new Hono()

routes.get('/health/degrade', (c) => c.json(success(degradedServices.records)))
