import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import type { Context } from 'hono'

/** Answers the page of a list that was asked for; only its records are described. */
export function answerPage<Item>(c: Context, list: Item[], describe: (item: Item) => unknown) {
  const { items, ...pagination } = cutPage(c, list)
  return c.json({ ...success(items.map(describe)), pagination })
}
