import { success } from '@server/base/answers'
import { readText } from '@server/base/readBody'
import { Hono } from 'hono'
import { readParameters } from './paipan'

export const routes = new Hono()

routes.get('/zidian/lookup', async (c) => {
  const { lookUp } = await import('./dictionary')
  return c.json(success({ results: lookUp(c.req.query('q') ?? '') }))
})

routes.post('/zidian/ai', async (c) => {
  const { readCharacter } = await import('./dictionary')
  const { char, birth } = await readParameters(c)
  return c.json(success({ ai: readCharacter(readText(char), readText(birth)) }))
})
