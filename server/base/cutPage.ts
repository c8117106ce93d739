import type { Context } from 'hono'
import { readWhole } from './readBody'

/** The page of a list that the request asks for. */
export function cutPage<T>(c: Context, list: T[], sizeAsked = c.req.query('pageSize'), usualSize = 20) {
  const page = readWhole(c.req.query('page'), 1, 10_000) ?? 1
  const pageSize = Math.min(readWhole(sizeAsked, 1, 10_000) ?? usualSize, 200)
  return { items: list.slice((page - 1) * pageSize, page * pageSize), total: list.length, page, pageSize }
}
