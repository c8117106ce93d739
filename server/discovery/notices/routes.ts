import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { Hono } from 'hono'
import { siteNotices } from './siteNotices'

export const routes = new Hono()

routes.get('/system/public/site-notices', (c) => {
  const { items, ...pagination } = cutPage(c, siteNotices.records)
  return c.json({ ...success(items), pagination })
})

routes.get('/system/public/site-notices/:id', (c) => {
  const notice = siteNotices.records.find(({ id }) => id === c.req.param('id'))
  if (!notice) throw new Refusal('该公告不存在或已结束展示', 404, 404)
  return c.json(success(notice))
})
