import { Refusal } from '@server/base/answers'
import { addPersonalData, recordsAboutOthers } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { onRightsMoved } from '@server/base/rights'
import type { KeptChart } from '@server/charts/reports/writers'
import { isPro } from '@server/workspace/practitioner/pro'
import { needOwn } from '@server/workspace/privateRecords'
import type { NewReport, PractitionerReport, ReportQuota } from '@/workspace/reports/report'
import { firstReports } from './firstReports'

export interface KeptReport extends PractitionerReport {
  userId: string
  updatedAt: string
  /** What the app is never told. */
  inner: {
    /** The chart, when it has not come from a result page. */
    source?: KeptChart
    /** The version that the live link was made from. */
    sharedVersion?: string
    /** The version that the last withdrawal of a link has made. */
    revokedVersion?: string
    /** The account that may hear the voice reading. It stays when the link is made anew. */
    recipientId?: string
    questions?: { day: string; count: number }
  }
}

export const reports = keep(firstReports)

const freeReports = 3

/** The last changed first. */
export const listReports = (userId: string) =>
  reports.records
    .filter((report) => report.userId === userId)
    .sort((one, other) => other.updatedAt.localeCompare(one.updatedAt))

export const needOwnReport = (id: string, userId: string) => needOwn(reports.records, userId, id, '报告')

/** For the voice reading: a delivered report that is bound to this person. */
export function needReceivedReport(id: string, userId: string): KeptReport {
  const report = reports.records.find((one) => one.id === id && one.shareToken)
  if (!report) throw new Refusal('报告不存在或已被撤回', 404, 404)
  if (report.inner.recipientId !== userId) throw new Refusal('这份报告的语音解读尚未关联到你的账号', 403, 403)
  return report
}

export function describeQuota(userId: string): ReportQuota {
  const unlimited = isPro(userId)
  return { used: listReports(userId).length, limit: unlimited ? undefined : freeReports, unlimited }
}

export function addReport(userId: string, fields: NewReport & Partial<KeptReport>): KeptReport {
  const { used, unlimited } = describeQuota(userId)
  if (!unlimited && used >= freeReports)
    throw new Refusal(
      `免费版最多保存 ${freeReports} 份报告。开通工作台会员不限份数，或先删去一份。`,
      403,
      403,
    )
  const updatedAt = new Date().toISOString()
  const report: KeptReport = {
    id: crypto.randomUUID(),
    inner: {},
    ...fields,
    userId,
    status: 'draft',
    updatedAt,
  }
  reports.records.push(report)
  return report
}

/** Makes a new version, also within the millisecond of the last. */
export function change(report: KeptReport, fields: Partial<PractitionerReport>): void {
  const updatedAt = new Date(Math.max(Date.now(), Date.parse(report.updatedAt) + 1)).toISOString()
  Object.assign(report, fields, { updatedAt })
}

export const describeReport = ({ userId, inner, ...report }: KeptReport): PractitionerReport => report

export const summarizeReport = ({
  id,
  title,
  status,
  typeLabel,
  updatedAt,
  shareToken,
  paipan,
}: KeptReport) => ({
  ...{ id, title, status, typeLabel, updatedAt, shareToken },
  paipan: paipan && { ...paipan, data: undefined },
})

onRightsMoved((fromId, toId) => {
  for (const report of reports.records) {
    if (report.userId === fromId) report.userId = toId
    if (report.inner.recipientId === fromId) report.inner.recipientId = toId
  }
})

addPersonalData('notes', 'clientReports', recordsAboutOthers(reports))
