import { compose } from '@server/ai/compose'
import { castBazi } from '@server/charts/engines/bazi/castBazi'
import { type KeptChart, readChart } from '@server/charts/reports/writers'
import type { KeptReport } from '@server/workspace/reports/reports'
import type { ServerBaziChart } from '@/charts/bazi/serverChart'
import type { ReportChapter } from '@/workspace/reports/report'
import { restoreBazi } from './baziChart'
import type { Draft } from './draft'
import { draftFlowYear, yearInQuestion } from './flowYear'
import { draftHepan } from './hepan'
import { draftQizheng } from './qizheng'
import { draftFromReading } from './reading'

function draftKept({ tool, body, chart: kept }: KeptChart, type?: string): Draft {
  const chart = kept ?? castBazi(body)
  const lasting = draftFromReading(readChart({ tool, body, chart }, 'general'))
  if (tool !== 'bazi' || type !== 'liunian') return lasting
  return draftFlowYear(chart as ServerBaziChart, body.gender === '男', yearInQuestion(), lasting)
}

/** One line for each tool whose result page hands its chart to the workspace. */
const drafters = new Map<string, (data: never) => Draft>([
  ['bazi', (data) => draftKept(restoreBazi(data))],
  ['ziwei', (chart) => draftKept({ tool: 'ziwei', body: {}, chart })],
  ['qizheng', draftQizheng],
  ['hepan', draftHepan],
])

function draftReport({ type, paipan, inner }: KeptReport): Draft {
  if (inner.source) return draftKept(inner.source, type)
  return (paipan && drafters.get(paipan.toolKey)?.(paipan.data as never)) ?? {}
}

/** Empty when the report has no chart, or its chart says nothing on this chapter. */
export function draftChapter(report: KeptReport, { key, title }: ReportChapter): string {
  const draft = draftReport(report)
  const name = [key, title].find((one) => Object.hasOwn(draft, one))
  return name ? compose(...draft[name]) : ''
}
