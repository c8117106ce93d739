import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { onRightsMoved } from '@server/base/rights'
import { needChart, needChartRecord } from '@server/charts/chartRecords'
import { type DialogueTurn, type ReportType, readReportType } from '@/charts/reports/chartReport'
import type { Book } from './book'
import { findAccess, firstBuyers, listPurchases } from './selling'

export interface Turn extends DialogueTurn {
  /** Where the question was placed. */
  sectionId?: string
}

/** A person has one for each chart and type, however often it is written anew. */
export interface Report {
  id: string
  userId: string
  recordId: string
  reportType: ReportType
  createdAt: string
  /** Counts from 0. */
  version: number
  generatedAt: string
  /** This version's text, from when it is first read. */
  book?: Book
  turns: Turn[]
  previousTurns: Turn[]
}

type Wish = Pick<Report, 'userId' | 'recordId' | 'reportType'>

const startReport = (report: Wish & Pick<Report, 'id' | 'createdAt'>): Report => ({
  ...report,
  ...{ version: 0, generatedAt: report.createdAt, turns: [], previousTurns: [] },
})

export const reports = keep((): Report[] =>
  firstBuyers.map((userId, index) =>
    startReport({ id: `r${index + 1}`, userId, recordId: '1', reportType: 'general', createdAt: daysAgo(9) }),
  ),
)

export const findReport = ({ userId, recordId, reportType }: Wish) =>
  reports.records.find(
    (one) => one.userId === userId && one.recordId === recordId && one.reportType === reportType,
  )

export function addReport(wish: Wish): Report {
  const report = startReport({ ...wish, id: crypto.randomUUID(), createdAt: new Date().toISOString() })
  reports.records.push(report)
  return report
}

/** What was paid for is among them even when the buyer never came back from the payment to have it written. */
export function listReports(userId: string): Report[] {
  for (const { recordId, reportType } of listPurchases(userId)) {
    const wish = { userId, recordId, reportType: readReportType(reportType) }
    if (!findReport(wish)) addReport(wish)
  }
  return reports.records.filter((report) => report.userId === userId)
}

export function needAccess({ userId, recordId, reportType }: Wish) {
  if (!findAccess(userId, needChartRecord(recordId, userId), reportType))
    throw new Refusal('请先购买这份报告或开通排盘工具会员', 403, 403)
}

/** Refuses another's report, and one whose purchase or membership has ended. */
export function needReport(id: unknown, userId: string): Report {
  const report = reports.records.find((one) => one.id === id && one.userId === userId)
  if (!report) throw new Refusal('报告不存在', 404, 404)
  needAccess(report)
  return report
}

export async function readBook(report: Report): Promise<Book> {
  const { recordId, userId, reportType, version, generatedAt } = report
  if (report.book) return report.book
  const { writeBook } = await import('./book')
  const book = await writeBook(await needChart(recordId, userId), reportType, version, generatedAt)
  if (report.version === version) report.book = book
  return book
}

/** What was said about the old version stays, set apart. */
export function rewrite(report: Report): void {
  report.version++
  report.generatedAt = new Date(Math.max(Date.now(), Date.parse(report.generatedAt) + 1)).toISOString()
  report.book = undefined
  report.previousTurns.push(...report.turns.splice(0))
}

onRightsMoved((fromId, toId) => {
  for (const report of reports.records) if (report.userId === fromId) report.userId = toId
})

addPersonalData('profile', 'chartReports', ownRecords(reports))
