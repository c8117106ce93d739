import { success } from '@server/base/answers'
import { Hono } from 'hono'

/** Each has its text in `texts`, under the name by which the app asks for it. */
const published = new Map([
  ['agreement', { title: '墨灯国学用户协议', version: '1.0', publishedAt: '2026-01-01T00:00:00+08:00' }],
  ['privacy', { title: '隐私政策', version: '1.0', publishedAt: '2026-01-01T00:00:00+08:00' }],
  ['community', { title: '墨灯国学社区公约', version: '1.0', publishedAt: '2026-01-01T00:00:00+08:00' }],
  ['sop_offline', { title: '线下活动服务规范', version: '1.0', publishedAt: '2026-03-01T00:00:00+08:00' }],
])

const texts = import.meta.glob<string>('./texts/*.txt', { query: '?raw', import: 'default' })

export const routes = new Hono()

routes.get('/system/legal/:type', async (c) => {
  const type = c.req.param('type')
  const head = published.get(type)
  return c.json(success(head && { ...head, content: await texts[`./texts/${type}.txt`]() }))
})
