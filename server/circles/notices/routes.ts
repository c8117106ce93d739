import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { listNotifications } from '@server/base/notify'
import { readBody, readText } from '@server/base/readBody'
import { findEntry } from '@server/catalogue/catalogue'
import { listAudits } from '@server/content/audits'
import { Hono } from 'hono'
import { noUnread } from '@/circles/notices/circleNotification'
import './firstNotices'

/** Comments, likes and verdicts do not know that they are news of a circle: their target tells. */
const categoryByTarget: Partial<Record<string, string>> = {
  POST: 'INTERACT',
  CIRCLE: 'GOVERN',
  CIRCLE_VIOLATION: 'GOVERN',
  CIRCLE_REFUND: 'TRADE',
}

/** The same records as in the message centre, so that what is read here is read there. */
const listCircleNews = (userId: string, only?: string) =>
  listNotifications(userId)
    .map((notice) => ({ notice, category: notice.category ?? categoryByTarget[notice.targetType ?? ''] }))
    .filter(({ category }) => category && (!only || category === only))

export const routes = new Hono()

routes.get('/notifications/circle', (c) => {
  const { id } = needUser(c)
  const countUnread = (key: string) =>
    listCircleNews(id, key === 'ALL' ? undefined : key).filter(({ notice }) => !notice.isRead).length
  const unread = Object.fromEntries(Object.keys(noUnread).map((key) => [key, countUnread(key)]))
  const { items, ...page } = cutPage(c, listCircleNews(id, c.req.query('category')))
  const described = items.map(({ notice, category }) => ({
    ...notice,
    category,
    targetType: notice.targetType === 'LIVE' ? 'LIVE_ROOM' : notice.targetType,
  }))
  return c.json(success({ items: described, ...page, unread }))
})

routes.put('/notifications/circle/read-all', async (c) => {
  const { id } = needUser(c)
  for (const { notice } of listCircleNews(id, readText((await readBody(c)).category))) notice.isRead = true
  return c.json(success())
})

routes.get('/audit/content-audits/mine', (c) => {
  const { finalStatus = 'ALL' } = c.req.query()
  const own = listAudits(needUser(c).id)
    .filter((audit) => audit.finalStatus !== 'PENDING' || findEntry(audit)) // what was deleted meanwhile waits no longer
    .filter((audit) => ['ALL', audit.finalStatus].includes(finalStatus))
  const { items, ...page } = cutPage(c, own)
  const records = items.map(({ targetType, targetId, ...audit }) => ({
    ...audit,
    contentType: targetType,
    contentId: targetId,
    contentTitle: findEntry({ targetType, targetId })?.title,
  }))
  return c.json(success({ records, ...page }))
})
