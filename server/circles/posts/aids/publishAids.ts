import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { landscape } from '@server/catalogue/landscape'
import { Hono } from 'hono'
import { needText } from './needText'
import { listTitles, polish, typeset } from './rewrite'
import { findKeywords, findTopics } from './topics'

export const routes = new Hono()

/** How often each person has asked for titles, so that asking again brings others. */
const titleRounds = keep(() => new Map<string, number>())

routes.post('/ai/publish/optimize-title', async (c) => {
  const all = listTitles(await needText(c, 'content'))
  const { id } = needUser(c)
  const round = titleRounds.records.get(id) ?? 0
  titleRounds.records.set(id, round + 1)
  const start = (round * 4) % all.length
  return c.json(success({ titles: [...all.slice(start), ...all.slice(0, start)].slice(0, 4) }))
})

routes.post('/ai/publish/suggest-tags', async (c) => {
  const text = await needText(c, 'content')
  return c.json(
    success({ tags: [...new Set([...findTopics(text), ...findKeywords(text), '随笔'])].slice(0, 6) }),
  )
})

/** The stand-in can paint nothing but landscapes, whatever is asked for. */
routes.post('/ai/publish/generate-cover', async (c) => {
  await needText(c, 'prompt')
  return c.json(success({ imageUrl: landscape(crypto.randomUUID().slice(0, 8)) }))
})

routes.post('/ai/publish/typeset', async (c) => {
  const text = await needText(c, 'text')
  const formatted = typeset(text)
  return c.json(
    success(
      formatted === text
        ? { changed: false, warning: '排版已经很整齐，无需调整' }
        : { changed: true, formatted },
    ),
  )
})

routes.post('/ai/publish/polish', async (c) =>
  c.json(success({ polished: polish(await needText(c, 'text')) })),
)
