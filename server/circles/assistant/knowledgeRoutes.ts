import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { needPermission } from '@server/circles/browse/permissions'
import { type Context, Hono } from 'hono'
import { longestKnowledge } from '@/circles/assistant/knowledgeItem'
import { extractCandidates, knowledge, listKnowledge } from './knowledge'
import { type Knowledge, makeEntry, scoreQuality } from './knowledgeRecord'

const needKeeper = (c: Context) => needPermission(c.req.param('id') ?? '', needUser(c).id, 'knowledge.manage')

function describe(item: Knowledge) {
  const { id, content, sourceType, createdAt, addedAt } = item
  return { id, content, sourceType, createdAt, addedAt, qualityScore: scoreQuality(item) }
}

function answerPage(c: Context, status: Knowledge['status']) {
  const page = cutPage(c, listKnowledge(needKeeper(c).circleId, status))
  return c.json(success({ ...page, items: page.items.map(describe) }))
}

/** The same step may be sent again; the opposite one, from another tab, is refused. */
function move(c: Context, from: Knowledge['status'], to: Knowledge['status']) {
  const { circleId } = needKeeper(c)
  const item = knowledge.records.find((one) => one.id === c.req.param('itemId') && one.circleId === circleId)
  if (!item) throw new Refusal('知识条目不存在', 404, 404)
  if (item.status !== from && item.status !== to) throw new Refusal('这条内容已被处理，请刷新后查看')
  item.status = to
  if (to === 'CONFIRMED') item.addedAt ??= daysAgo(0)
  return c.json(success(describe(item)))
}

export const routes = new Hono()

routes.get('/circles/:id/knowledge', (c) => answerPage(c, 'CONFIRMED'))
routes.get('/circles/:id/knowledge/candidates', (c) => answerPage(c, 'WAITING'))
routes.post('/circles/:id/knowledge/candidates/:itemId/confirm', (c) => move(c, 'WAITING', 'CONFIRMED'))
routes.post('/circles/:id/knowledge/candidates/:itemId/reject', (c) => move(c, 'WAITING', 'IGNORED'))
routes.delete('/circles/:id/knowledge/:itemId', (c) => move(c, 'CONFIRMED', 'REMOVED'))

routes.post('/circles/:id/knowledge', async (c) => {
  const { circleId, userId } = needKeeper(c)
  const content = readWords((await readBody(c)).content, '知识内容', longestKnowledge)
  const known = listKnowledge(circleId, 'CONFIRMED').find((one) => one.content === content)
  const entry = known ?? makeEntry(circleId, userId, content)
  if (!known) knowledge.records.unshift(entry)
  return c.json(success(describe(entry)))
})

routes.post('/circles/:id/knowledge/extract-candidates', (c) =>
  c.json(success({ created: extractCandidates(needKeeper(c).circleId) })),
)
