import { isDeepStrictEqual } from 'node:util'
import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText, readWords } from '@server/base/readBody'
import { Hono } from 'hono'
import { isRecord } from '@/core/server/isRecord'
import {
  conflicts,
  isDeterministicChapter,
  type NewReport,
  type ReportChapter,
} from '@/workspace/reports/report'
import {
  addReport,
  change,
  describeQuota,
  describeReport,
  type KeptReport,
  listReports,
  needOwnReport,
  reports,
  summarizeReport,
} from './reports'
import { addressClient, polish } from './wording'

export const routes = new Hono()

function readChapters(value: unknown): ReportChapter[] {
  const chapters = (Array.isArray(value) ? value : []).filter(isRecord).map((sent) => ({
    key: readText(sent.key),
    title: readWords(sent.title, '章节标题', 40),
    body: typeof sent.body === 'string' ? sent.body : '',
    ...(sent.ai === true && { ai: true }),
    ...(sent.deterministic === true && { deterministic: true }),
  }))
  if (new Set(chapters.map(({ key }) => key)).size < chapters.length) throw new Refusal('章节编号重复')
  return chapters
}

function readNewReport(body: Record<string, unknown>): NewReport {
  const { paipan } = body
  return {
    title: readWords(body.title, '报告标题', 80),
    type: readText(body.type) || 'bazi',
    typeLabel: readText(body.typeLabel),
    toolKey: readText(body.toolKey) || undefined,
    clientName: readWords(body.clientName, '客户称呼', 60),
    clientBirth: readText(body.clientBirth) || undefined,
    chapters: readChapters(body.chapters),
    paipan: isRecord(paipan)
      ? {
          toolKey: readText(paipan.toolKey),
          toolLabel: readText(paipan.toolLabel),
          summary: readText(paipan.summary),
          data: paipan.data,
        }
      : undefined,
  }
}

const holds = (report: KeptReport, fields: Partial<KeptReport>) =>
  Object.entries(fields).every(([name, value]) => isDeepStrictEqual(report[name as keyof KeptReport], value))

const refuseAsEdited = () => new Refusal(`报告已在${conflicts.edited}，请重新加载`, 409, 409)

routes.get('/practitioner/reports', (c) => {
  const userId = needUser(c).id
  const { status, keyword = '' } = c.req.query()
  const found = listReports(userId).filter(
    (report) =>
      (!status || report.status === status) &&
      `${report.title}\n${report.clientName}`.toLowerCase().includes(keyword.toLowerCase()),
  )
  const { items, total } = cutPage(c, found)
  return c.json(success({ list: items.map(summarizeReport), total, quota: describeQuota(userId) }))
})

routes.post('/practitioner/reports', async (c) => {
  const userId = needUser(c).id
  const fields = readNewReport(await readBody(c))
  // A form or a chart is sent again after a lost answer; a second untouched report would only use up the quota.
  const twin = listReports(userId).find((report) => report.status === 'draft' && holds(report, fields))
  return c.json(success(describeReport(twin ?? addReport(userId, fields))))
})

routes.get('/practitioner/reports/:id', (c) =>
  c.json(success(describeReport(needOwnReport(c.req.param('id'), needUser(c).id)))),
)

routes.put('/practitioner/reports/:id', async (c) => {
  const body = await readBody(c)
  const report = needOwnReport(c.req.param('id'), needUser(c).id)
  if (report.shareToken) throw refuseAsEdited()
  const { status } = body
  if (status !== 'draft' && status !== 'final') throw new Refusal('报告状态无效')
  const fields = {
    title: readWords(body.title, '报告标题', 80),
    chapters: readChapters(body.chapters),
    status,
  } as const
  // What is there already is no conflict: so a save may be sent again after a lost answer.
  if (!holds(report, fields)) {
    if (body.updatedAt !== report.updatedAt) throw refuseAsEdited()
    change(report, fields)
  }
  return c.json(success(describeReport(report)))
})

routes.delete('/practitioner/reports/:id', async (c) => {
  const { updatedAt } = await readBody(c)
  const report = needOwnReport(c.req.param('id'), needUser(c).id)
  if (updatedAt !== report.updatedAt) throw new Refusal(`${conflicts.moved}，请核对后再删除`, 409, 409)
  reports.records.splice(reports.records.indexOf(report), 1)
  return c.json(success())
})

routes.post('/practitioner/reports/ai-draft', async (c) => {
  const { reportId, chapterKey } = await readBody(c)
  const report = needOwnReport(readText(reportId), needUser(c).id)
  if (report.shareToken) throw new Refusal(`${conflicts.delivered}，撤回后才能起草`, 409, 409)
  const chapter = report.chapters.find(({ key }) => key === chapterKey)
  if (!chapter) throw refuseAsEdited()
  if (isDeterministicChapter(chapter)) throw new Refusal('本章由排盘引擎算定，不经 AI')
  const { draftChapter } = await import('./drafts')
  const text = draftChapter(report, chapter) || polish(chapter.body)
  if (!text) throw new Refusal('盘面里找不到本章的依据，请先写下要点，再让 AI 润色')
  return c.json(success({ text }))
})

routes.post('/practitioner/reports/:id/rewrite-for-client', (c) => {
  const report = needOwnReport(c.req.param('id'), needUser(c).id)
  if (report.shareToken) throw refuseAsEdited()
  const written = report.chapters.filter((chapter) => chapter.body.trim() && !isDeterministicChapter(chapter))
  if (!written.length) throw new Refusal('还没有可改写的正文')
  const bodies = addressClient(
    written.map(({ body }) => body),
    report.toolKey,
  )
  for (const [index, chapter] of written.entries())
    if (chapter.body !== bodies[index]) Object.assign(chapter, { body: bodies[index], ai: true })
  change(report, {})
  return c.json(success({ report: describeReport(report), rewritten: written.length, failed: 0 }))
})
