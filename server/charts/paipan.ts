import { currentUser, needUser, practitionerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep, newestFirst } from '@server/base/records'
import { type Context, Hono } from 'hono'
import { badParameter, type Parameters, readMoment } from './engines/parameters'

interface ChartRecord {
  id: string
  /** Undefined for a visitor's chart. */
  userId?: string
  tool: string
  body: Parameters
  /** Of the seeded record only once it has been asked for. */
  chart?: unknown
  createdAt: string
}

const firstBirth = {
  gender: '女',
  year: 1990,
  month: 1,
  day: 1,
  hour: 12,
  city: '苏州市',
  useTrueSolarTime: true,
}

const practitionersBirths = [
  { name: '沈砚秋', gender: '男', year: 1984, month: 9, day: 23, hour: 6, minute: 40, city: '绍兴市' },
  { name: '顾望舒', gender: '男', year: 1992, month: 8, day: 16, hour: 10, minute: 30, city: '苏州市' },
]

const charts = keep((): ChartRecord[] => [
  { id: '1', tool: 'bazi', body: firstBirth, createdAt: daysAgo(3) },
  ...practitionersBirths.map((body, i) => ({
    id: `practice-${i + 1}`,
    userId: practitionerId,
    tool: 'bazi',
    body,
    createdAt: daysAgo(20 + i),
  })),
])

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
  return c.json(success(reverseBazi(await readParameters(c), new Date().getFullYear())))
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
  return c.json(success(castYangpan(await readParameters(c), new Date().getFullYear())))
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

/** Keeps a chart under the name of who sent it, once: a second record would hide what was paid for on the first. */
export function keepChart(c: Context, tool: string, body: Parameters, chart: unknown): ChartRecord {
  const userId = currentUser(c)?.id
  const isSame = (record: ChartRecord) =>
    record.userId === userId && record.tool === tool && JSON.stringify(record.body) === JSON.stringify(body)
  const known = userId && charts.records.find(isSame)
  if (known) return known
  const record = { id: crypto.randomUUID(), userId, tool, body, chart, createdAt: new Date().toISOString() }
  charts.records.push(record)
  return record
}

/** A chart that is there for who asks: one's own, or a visitor's. */
export async function findChart(c: Context, id: unknown): Promise<ChartRecord> {
  const record = charts.records.find((chart) => chart.id === id)
  if (!record || (record.userId && record.userId !== currentUser(c)?.id))
    throw new Refusal('排盘记录不存在', 404, 404)
  record.chart ??= (await import('./casting')).castBazi(record.body)
  return record
}

export async function readParameters(c: Context): Promise<Parameters> {
  const body = await c.req.json().catch(() => null)
  if (typeof body !== 'object' || body === null || Array.isArray(body)) throw badParameter('应为 JSON 对象')
  return body
}

addPersonalData('profile', 'charts', ownRecords(charts))
