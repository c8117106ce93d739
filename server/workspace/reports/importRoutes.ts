import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { needChart } from '@server/charts/chartRecords'
import { needReport, readBook } from '@server/charts/reports/reports'
import { reportTypeNames } from '@server/charts/reports/selling'
import { Hono } from 'hono'
import { isInterpretive } from '@/charts/reports/chartReport'
import { addReport, listReports } from './reports'

export const routes = new Hono()

/** Copies a report of the AI into the workspace, for a practitioner to reword. */
routes.post('/practitioner/reports/import-yunzhu', async (c) => {
  const original = needReport((await readBody(c)).reportId, needUser(c).id)
  const { userId, recordId, reportType, version } = original
  const { sections, summary } = (await readBook(original)).content
  const { tool, body, chart } = await needChart(recordId, userId)

  // Each version is copied once, so that a lost answer leaves no twin.
  const id = `${original.id}-${version}`
  if (listReports(userId).some((copy) => copy.id === id)) return c.json(success({ id }))

  const clientName = readText(body.name) || '未命名客户'
  const typeLabel = `${reportTypeNames[reportType]}解读`
  const facts = sections.find(({ type }) => type === 'details')?.content ?? ''
  addReport(userId, {
    ...{ id, clientName, typeLabel, title: `${clientName} · ${typeLabel}`, type: 'bazi', toolKey: tool },
    paipan: { toolKey: tool, toolLabel: '云竹报告', data: chart, summary },
    chapters: [
      { key: 'facts', title: '盘面事实', body: facts, deterministic: true },
      ...sections
        .filter(isInterpretive)
        .map(({ id, title, content }) => ({ key: id, title, body: content, ai: true })),
    ],
    inner: { source: { tool, body, chart } },
  })
  return c.json(success({ id }))
})
