import { type Context, Hono } from 'hono'
import { Refusal, success } from './answers'
import { engines } from './engines'
import { badParameter, type Parameters } from './engines/parameters'

export const paipan = new Hono()

paipan.post('/paipan/engine/:tool', async (c) => {
  const tool = c.req.param('tool')
  if (!Object.hasOwn(engines, tool)) throw new Refusal('该排盘工具暂未开放', 404, 404)
  return c.json(success(engines[tool](await readParameters(c))))
})

export async function readParameters(c: Context): Promise<Parameters> {
  const body = await c.req.json().catch(() => null)
  if (typeof body !== 'object' || body === null || Array.isArray(body)) throw badParameter('应为 JSON 对象')
  return body
}
