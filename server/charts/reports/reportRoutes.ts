import { membershipPlans, monthlyVoiceMinutes } from '@server/agents/voice/membership'
import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { joinRoutes } from '@server/base/joinRoutes'
import { readBody } from '@server/base/readBody'
import { newestFirst } from '@server/base/records'
import { charts, needChart, needChartRecord } from '@server/charts/chartRecords'
import { type Parameters, readChoice, readText } from '@server/charts/engines/parameters'
import { Hono } from 'hono'
import {
  type ChartReport,
  type ReportAccess,
  type ReportSummary,
  reportTypes,
} from '@/charts/reports/chartReport'
import { routes as dialogue } from './dialogue'
import { listRelated } from './related'
import {
  addReport,
  findReport,
  listReports,
  needAccess,
  needReport,
  type Report,
  readBook,
  rewrite,
} from './reports'
import { findAccess, includedVoiceMinutes, reportPrice } from './selling'

const own = new Hono()

const readType = (fields: Parameters) => readChoice(fields, 'reportType', reportTypes, 'general')

const describe = async (report: Report, reused: boolean): Promise<ChartReport> => ({
  ...{ id: report.id, paipanRecordId: report.recordId, reused },
  content: (await readBook(report)).content,
})

own.get('/paipan/report/access', (c) => {
  const user = needUser(c)
  const reportType = readType(c.req.query())
  const via = findAccess(user.id, needChartRecord(c.req.query('recordId'), user.id), reportType)
  const access: ReportAccess = {
    ...{ granted: Boolean(via), via, reportType, priceYuan: reportPrice, includedVoiceMinutes },
    memberPlans: membershipPlans,
    memberMonthlyVoiceMinutes: monthlyVoiceMinutes,
  }
  return c.json(success(access))
})

own.get('/paipan/report/preflight', async (c) => {
  const record = await needChart(c.req.query('recordId'), needUser(c).id)
  const { checkChart } = await import('./book')
  return c.json(success(await checkChart(record)))
})

own.post('/paipan/report/generate', async (c) => {
  const userId = needUser(c).id
  const body = await readBody(c)
  const wish = { userId, recordId: needChartRecord(body.recordId, userId).id, reportType: readType(body) }
  needAccess(wish)
  const known = findReport(wish)
  const report = known ?? addReport(wish)
  if (known && body.regenerate === true) rewrite(known)
  return c.json(success(await describe(report, Boolean(known) && body.regenerate !== true)))
})

own.get('/paipan/report/mine', (c) => {
  const mine = listReports(needUser(c).id)
    .sort(newestFirst)
    .map(({ id, recordId, reportType, createdAt }): ReportSummary => {
      const body = charts.records.find((record) => record.id === recordId)?.body ?? {}
      const matter = readText(body, 'matter')
      return {
        id,
        paipanRecordId: recordId,
        reportType,
        createdAt,
        clientName: readText(body, 'name') || (matter && `「${matter}」`),
      }
    })
  const { items, ...pagination } = cutPage(c, mine)
  return c.json({ ...success(items), pagination })
})

own.get('/paipan/report/:id', async (c) =>
  c.json(success(await describe(needReport(c.req.param('id'), needUser(c).id), true))),
)

own.get('/paipan/report/:id/related', async (c) => {
  const { content } = await readBook(needReport(c.req.param('id'), needUser(c).id))
  return c.json(success({ cards: listRelated(content) }))
})

export const routes = joinRoutes(own, dialogue)
