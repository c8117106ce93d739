import { success } from '@server/base/answers'
import { readText } from '@server/base/readBody'
import { Hono } from 'hono'
import { readParameters } from './paipan'

export const routes = new Hono()

routes.get('/zidian/lookup', async (c) => {
  const { lookUp } = await import('./dictionary')
  return c.json(success({ results: lookUp(c.req.query('q') ?? '') }))
})

routes.get('/zidian/:char/strokes', async (c) => {
  const { readStrokes } = await import('./dictionary')
  return c.json(success(await readStrokes(c.req.param('char'))))
})

routes.post('/zidian/ai', async (c) => {
  const { readCharacter } = await import('./characterReading')
  const { char, birth } = await readParameters(c)
  return c.json(success({ ai: await readCharacter(readText(char), readText(birth)) }))
})
