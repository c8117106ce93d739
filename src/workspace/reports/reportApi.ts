import { acceptGone } from '@/core/server/apiAnswer'
import { path, toQuery } from '@/core/server/path'
import { deleteJson, getJson, postJson, putJson } from '@/core/server/requestClient'
import type { NewReport, PractitionerReport, RecipientRequest, ReportQuota, ReportSummary } from './report'

const writingTimeoutMs = 60_000

const at = (id: string) => path`/practitioner/reports/${id}`

const toReport = (sent: PractitionerReport): PractitionerReport => ({
  ...sent,
  chapters: (sent.chapters ?? []).map((chapter) => ({ ...chapter, body: chapter.body ?? '' })),
})

export const reportApi = {
  async loadReportPage(filters: { status: string; keyword: string; page: number }) {
    const { list, total, quota } = await getJson<{
      list?: ReportSummary[]
      total?: number
      quota?: ReportQuota
    }>(`/practitioner/reports?${toQuery(filters)}`)
    return { items: list ?? [], total, quota }
  },

  getPractitionerReport: (id: string) => getJson<PractitionerReport>(at(id)).then(toReport),

  createPractitionerReport: (fields: NewReport) => postJson<{ id: string }>('/practitioner/reports', fields),

  saveReport: ({ id, title, chapters, status, updatedAt }: PractitionerReport) =>
    putJson<PractitionerReport>(at(id), { title, chapters, status, updatedAt }).then(toReport),

  deleteReport: ({ id, updatedAt }: ReportSummary) => deleteJson(at(id), { updatedAt }).catch(acceptGone),

  /** Works from the saved report, and saves nothing. */
  draftReportChapter: (reportId: string, chapterKey: string) =>
    postJson<{ text: string }>(
      '/practitioner/reports/ai-draft',
      { reportId, chapterKey },
      undefined,
      writingTimeoutMs,
    ),

  async rewriteReportForClient(id: string) {
    const answer = await postJson<{ report: PractitionerReport; rewritten: number; failed: number }>(
      `${at(id)}/rewrite-for-client`,
      {},
    )
    return { ...answer, report: toReport(answer.report) }
  },

  shareReport: ({ id, updatedAt }: PractitionerReport) =>
    postJson<Pick<PractitionerReport, 'shareToken' | 'sharedAt'>>(`${at(id)}/share`, { updatedAt }),

  revokeReportShare: (id: string, shareToken: string) =>
    deleteJson<Pick<PractitionerReport, 'shareToken' | 'sharedAt' | 'status' | 'updatedAt'>>(
      `${at(id)}/share`,
      {
        shareToken,
      },
    ),

  confirmReportRecipient: (id: string, request: RecipientRequest, reportVersion: number) =>
    postJson(`${at(id)}/recipient-confirm`, {
      requestId: request.id,
      expectedRecipientId: request.actorId,
      reportVersion,
    }),

  requestReportRecipient: (token: string) =>
    postJson(path`/practitioner/reports/shared/${token}/recipient-request`, {}),
}
