import type { Context } from 'hono'
import { success } from './answers'
import { readWhole } from './readBody'

/** The page of a list that the request asks for. */
export function cutPage<T>(c: Context, list: T[], sizeAsked = c.req.query('pageSize'), usualSize = 20) {
  const page = readWhole(c.req.query('page'), 1, 10_000) ?? 1
  const pageSize = Math.min(readWhole(sizeAsked, 1, 10_000) ?? usualSize, 200)
  return { items: list.slice((page - 1) * pageSize, page * pageSize), total: list.length, page, pageSize }
}

/** The answer that `getJsonPage` reads: the page's records, and beside them where they stand in the list. */
export function answerPage(c: Context, list: unknown[]) {
  const { items, ...pagination } = cutPage(c, list)
  return c.json({ ...success(items), pagination })
}
