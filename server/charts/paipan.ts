import { currentUser, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { beijingNow } from '@server/base/beijingTime'
import { cutPage } from '@server/base/cutPage'
import { readJson } from '@server/base/readBody'
import { newestFirst } from '@server/base/records'
import { type Context, Hono } from 'hono'
import { type ChartRecord, charts, findSameCharts, needChart } from './chartRecords'
import { badParameter, type Parameters, readMoment } from './engines/parameters'

export const routes = new Hono()

routes.post('/paipan/engine/:tool', async (c) => {
  const { engines } = await import('./casting')
  const tool = c.req.param('tool')
  if (!Object.hasOwn(engines, tool)) throw new Refusal('该排盘工具暂未开放', 404, 404)
  return c.json(success(engines[tool](await readParameters(c))))
})

routes.post('/paipan/bazi/preview', async (c) => {
  const { castBazi } = await import('./casting')
  return c.json(success(castBazi(await readParameters(c))))
})

routes.post('/paipan/bazi/reverse', async (c) => {
  const { reverseBazi } = await import('./casting')
  return c.json(success(reverseBazi(await readParameters(c), beijingNow().year)))
})

routes.post('/paipan/bazi', async (c) => {
  const { castBazi } = await import('./casting')
  const body = await readParameters(c)
  return c.json(success({ id: keepChart(c, 'bazi', body, castBazi(body)).id }))
})

routes.get('/paipan/bazi', (c) => {
  const user = needUser(c)
  const own = charts.records
    .filter(({ tool, userId }) => tool === 'bazi' && userId === user.id)
    .sort(newestFirst)
  const { items, ...page } = cutPage(c, own)
  const records = items.map(({ id, body, createdAt }) => ({
    id,
    clientName: body.name,
    clientBirth: describeBirth(body),
    gender: body.gender,
    createdAt,
  }))
  return c.json(success({ records, ...page }))
})

function describeBirth(body: Parameters): string {
  const { year, ...rest } = readMoment(body)
  const [month, day, hour, minute] = Object.values(rest).map((part) => String(part).padStart(2, '0'))
  return `${year}-${month}-${day} ${hour}:${minute}`
}

routes.post('/paipan/yangpan', async (c) => {
  const { castYangpan } = await import('./casting')
  return c.json(success(castYangpan(await readParameters(c), beijingNow().year)))
})

routes.post('/paipan/:tool/save', (c) => saveChart(c, c.req.param('tool')))
routes.post('/paipan/ziwei/consumer-save', (c) => saveChart(c, 'ziwei'))

async function saveChart(c: Context, tool: string) {
  const { savedTools } = await import('./casting')
  if (!Object.hasOwn(savedTools, tool)) throw new Refusal('该工具暂不能保存', 404, 404)
  const { cast, answerAs } = savedTools[tool]
  const body = await readParameters(c)
  const { id, chart } = keepChart(c, tool, body, cast(body))
  return c.json(success(answerAs ? { id, [answerAs]: chart } : { id }))
}

/** Keeps a chart under the name of who sent it, once: a second record would hide the readings and talks of the first. */
export function keepChart(c: Context, tool: string, body: Parameters, chart: unknown): ChartRecord {
  const userId = currentUser(c)?.id
  const known = userId && findSameCharts({ tool, body }).find((record) => record.userId === userId)
  if (known) return known
  const record = { id: crypto.randomUUID(), userId, tool, body, chart, createdAt: new Date().toISOString() }
  charts.records.push(record)
  return record
}

/** A chart that is there for who asks. */
export const findChart = (c: Context, id: unknown) => needChart(id, currentUser(c)?.id)

export async function readParameters(c: Context): Promise<Parameters> {
  const body = await readJson(c)
  if (typeof body !== 'object' || body === null || Array.isArray(body)) throw badParameter('应为 JSON 对象')
  return { ...body }
}
