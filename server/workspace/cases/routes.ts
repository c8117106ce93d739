import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readOptional, readText, readTexts, readWords } from '@server/base/readBody'
import { addOnce, needOwn, readDay, readYuan } from '@server/workspace/privateRecords'
import { needOwnReport } from '@server/workspace/reports/reports'
import { type Context, Hono } from 'hono'
import { type CaseFields, caseCategories } from '@/workspace/cases/practitionerCase'
import { cases, listCases } from './cases'

const readCase = (c: Context) => needOwn(cases.records, needUser(c).id, c.req.param('id') ?? '', '案例')

function readFields(body: Record<string, unknown>): CaseFields {
  const category = caseCategories.find(({ key }) => key === body.category)
  if (!category) throw new Refusal('请选择案例分类')
  return {
    title: readWords(body.title, '案例标题', 100),
    clientName: readOptional(body.clientName, '客户称呼', 50),
    category: category.key,
    summary: readText(body.summary),
    tags: [...new Set(readTexts(body.tags))],
    fee: readYuan(body.fee ?? 0),
    occurredAt: readDay(body.occurredAt),
  }
}

export const routes = new Hono()

routes.get('/practitioner/cases', (c) => {
  const { category, keyword = '' } = c.req.query()
  const words = keyword.split(/\s+/)
  const list = listCases(needUser(c).id)
    .filter((one) => !category || one.category === category)
    .filter(({ title, clientName, tags }) =>
      words.every((word) => [title, clientName, ...tags].some((text) => text?.includes(word))),
    )
    .sort((one, other) => one.occurredAt.localeCompare(other.occurredAt))
    .reverse()
    .map(({ userId, requestId, ...shown }) => shown)
  return c.json(success({ list }))
})

routes.post('/practitioner/cases', async (c) => {
  const userId = needUser(c).id
  const body = await readBody(c)
  const reportId = readText(body.reportId) || undefined
  if (reportId) needOwnReport(reportId, userId)
  const { id } = addOnce(cases.records, {
    ...readFields(body),
    userId,
    reportId,
    requestId: readText(body.requestId),
  })
  return c.json(success({ id }))
})

routes.put('/practitioner/cases/:id', async (c) => {
  const { id } = Object.assign(readCase(c), readFields(await readBody(c)))
  return c.json(success({ id }))
})

routes.delete('/practitioner/cases/:id', (c) => {
  const gone = readCase(c)
  cases.records = cases.records.filter((one) => one !== gone)
  return c.json(success())
})
