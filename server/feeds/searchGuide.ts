import { answerFrom } from '@server/ai/compose'
import { findPassages, readSources } from '@server/ai/passages'
import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { findEntry } from '@server/catalogue/catalogue'
import { Hono } from 'hono'
import type { GuideCard } from '@/content/search/searchGuide'

const pages: Partial<Record<string, string>> = {
  CLASSIC: '/pkg-classics/detail/index',
  ARTICLE: '/pkg-circle/articles/detail',
  CIRCLE: '/pkg-circle/circles/detail',
  COURSE: '/pkg-course/detail/index',
  VIDEO: '/pkg-video/detail/index',
  PRODUCT: '/pkg-mall/product/detail',
}

/** What everybody may read of the things that a card can lead to. */
const readPublished = async () =>
  (await readSources(['catalogue'])).filter(({ targetType = '' }) => pages[targetType])

async function findCards(question: string, limit = 4): Promise<GuideCard[]> {
  const cards = new Map<string, GuideCard>()
  for (const { targetType = '', targetId = '' } of findPassages(question, await readPublished(), 40)) {
    const { type, id, title, subtitle, cover, payload } = findEntry({ targetType, targetId })!
    const price = typeof payload?.price === 'number' ? payload.price : undefined
    cards.set(`${type}:${id}`, {
      type,
      id,
      title,
      subtitle,
      cover,
      price,
      target: `${pages[targetType]}?id=${id}`,
    })
  }
  return [...cards.values()].slice(0, limit)
}

export const routes = new Hono()

routes.get('/search/guide', async (c) =>
  c.json(success({ cards: await findCards(c.req.query('q') ?? '', readWhole(c.req.query('topK'), 1, 20)) })),
)

routes.post('/search/ai', async (c) => {
  needUser(c)
  const question = readText((await readBody(c)).query)
  const { text } = answerFrom(question, await readPublished(), {
    opening: '我在墨灯已发布的内容里找到这几处：',
  })
  return c.json(success({ answer: text, cards: await findCards(question) }))
})
