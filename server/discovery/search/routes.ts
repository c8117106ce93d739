import { helpFirst } from '@server/ai/helpFirst'
import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { joinRoutes } from '@server/base/joinRoutes'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { type Context, Hono } from 'hono'
import { writeAnswer } from './answer'
import { routes as guide } from './guide'
import { findHits, readKeyword } from './hits'
import { findResults } from './results'
import { chooseKeyword } from './topic'
import { clearHistory, listHistory, listHotWords, saveHistory, suggest } from './words'

/** Of each group, where all of them stand together. */
const overviewSize = 4

const readLimit = (c: Context) => readWhole(c.req.query('limit'), 1, 50) ?? 10

const search = new Hono()

search.get('/search', async (c) => {
  const groups = await findResults(await chooseKeyword(c.req.query('q')))
  const type = c.req.query('type')
  if (type && !Object.hasOwn(groups, type)) throw new Refusal('没有这一类搜索结果')
  const found = type
    ? cutPage(c, groups[type]).items
    : Object.values(groups).flatMap((group) => group.slice(0, overviewSize))
  const lists: Record<string, object[]> = {}
  for (const { list, ...record } of found) lists[list] = [...(lists[list] ?? []), record]
  return c.json(success(lists))
})

search.use(
  '/search/ai/summary',
  helpFirst('query', (summary) => ({ summary })),
)

// The page sends only the titles that it shows; the texts behind them are looked up here.
search.post('/search/ai/summary', async (c) => {
  const query = await chooseKeyword(readText((await readBody(c)).query))
  return c.json(success({ summary: await writeAnswer(query, await findHits(query)) }))
})

search.get('/search/hot', (c) => c.json(success(listHotWords().slice(0, readLimit(c)))))

search.get('/search/suggest', async (c) =>
  c.json(success((await suggest(readKeyword(c.req.query('q')))).slice(0, readLimit(c)))),
)

search.get('/search/history', (c) => {
  const newest = listHistory(needUser(c).id).slice(0, 20)
  return c.json(success(newest.map(({ keyword, createdAt }) => ({ keyword, createdAt }))))
})

search.get('/search/history/save', (c) => {
  const [user, keyword] = [needUser(c), readKeyword(c.req.query('keyword'))]
  if (keyword) saveHistory(user.id, keyword)
  return c.json(success())
})

search.delete('/search/history', (c) => {
  clearHistory(needUser(c).id)
  return c.json(success())
})

export const routes = joinRoutes(search, guide)
