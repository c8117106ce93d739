import { type Context, Hono } from 'hono'
import { needUser } from './accounts'
import { Refusal, success } from './answers'
import { engines } from './engines'
import { daliuren } from './engines/daliuren'
import { badParameter, type Parameters } from './engines/parameters'
import { qimen } from './engines/qimen'
import { yangpan } from './engines/yangpan'
import { toSavedBoard, yinpan } from './engines/yinpan'
import { keep } from './records'

export const paipan = new Hono()

paipan.post('/paipan/engine/:tool', async (c) => {
  const tool = c.req.param('tool')
  if (!Object.hasOwn(engines, tool)) throw new Refusal('该排盘工具暂未开放', 404, 404)
  return c.json(success(engines[tool](await readParameters(c))))
})

paipan.post('/paipan/yangpan', async (c) =>
  c.json(success(yangpan(await readParameters(c), new Date().getFullYear()))),
)

export interface ChartRecord {
  id: string
  userId: string
  tool: string
  params: Parameters
  createdAt: string
}

/** The charts that people have saved, newest first. */
export const chartRecords = keep((): ChartRecord[] => [])

/**
 * The tools whose charts can be saved. Each refuses parameters that give no chart, and answers what its page wants to
 * know besides the id.
 */
const savers: Record<string, (params: Parameters) => object | undefined> = {
  qimen: (params) => void qimen(params),
  yangpan: (params) => void yangpan(params, 0),
  daliuren: (params) => void daliuren(params),
  yinpan: (params) => ({ result: toSavedBoard(yinpan(params)) }),
}

paipan.post('/paipan/:tool/save', async (c) => {
  const tool = c.req.param('tool')
  if (!Object.hasOwn(savers, tool)) throw new Refusal('该排盘工具暂不能保存', 404, 404)
  const { id: userId } = needUser(c)
  const params = await readParameters(c)
  const answer = savers[tool](params)
  const record = { id: crypto.randomUUID(), userId, tool, params, createdAt: new Date().toISOString() }
  chartRecords.records.unshift(record)
  return c.json(success({ id: record.id, ...answer }))
})

export async function readParameters(c: Context): Promise<Parameters> {
  const body = await c.req.json().catch(() => null)
  if (typeof body !== 'object' || body === null || Array.isArray(body)) throw badParameter('应为 JSON 对象')
  return body
}
