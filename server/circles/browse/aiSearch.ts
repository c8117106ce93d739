import { helpFirst } from '@server/ai/helpFirst'
import { findPassages } from '@server/ai/passages'
import { currentUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { Hono } from 'hono'
import { rankCircles } from './browsing'

export const routes = new Hono()

routes.use(
  '/circles/search/ai',
  helpFirst('query', (reason) => ({ reason, circles: [], followUps: [] })),
)

/** Recommends the circles that speak of the question, and that the person is not in yet. */
routes.post('/circles/search/ai', async (c) => {
  const query = readText((await readBody(c)).query)
  const offered = rankCircles(currentUser(c)?.id).filter(({ isJoined }) => !isJoined)
  const passages = offered.map((circle) => ({
    source: circle.name,
    text: circle.intro + circle.tags.join(' '),
    circle,
  }))
  const found = findPassages(query, passages).map(({ circle }) => circle)
  const [best] = found
  return c.json(
    success({
      reason: best
        ? `想聊“${query}”，可以先看${best.owner.nickname}主持的「${best.name}」：${best.intro}`
        : '',
      circles: found.map(({ id, name, cover, memberCount, tags }) => ({
        id,
        name,
        cover,
        memberCount,
        category: tags[0],
      })),
      followUps: [...new Set(found.flatMap(({ tags }) => tags))].filter((tag) => tag !== query).slice(0, 3),
    }),
  )
})
