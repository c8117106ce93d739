import { path, toQuery } from '@/core/server/path'
import {
  deleteJson,
  getJson,
  getJsonPage,
  getRecord,
  postForResult,
  postJson,
} from '@/core/server/requestClient'
import type {
  ChartReport,
  RelatedCard,
  ReportAccess,
  ReportAnswer,
  ReportDialogue,
  ReportPreflight,
  ReportSummary,
  ReportType,
} from './chartReport'

/** A chart as the server has kept it. Some tools get the server's own board back, to compare it with theirs. */
export interface SavedChart<Board = unknown> {
  id?: string
  result?: Board
  chart?: Board
}

const savesAt =
  (address: string) =>
  <Board = unknown>(record: object) =>
    postJson<SavedChart<Board>>(address, record)

/** The server leaves out what is empty. */
const complete = ({ content, ...report }: ChartReport): ChartReport => ({
  ...report,
  content: {
    ...content,
    metadata: { ...content?.metadata, paipanType: content?.metadata?.paipanType || 'bazi' },
    facts: content?.facts ?? {},
    glossary: content?.glossary ?? [],
    sections: (content?.sections ?? []).map((section) => ({
      ...section,
      content: section.content ?? '',
      keyPoints: section.keyPoints ?? [],
      schools: section.schools ?? [],
      references: (section.references ?? []).map((one) => ({ ...one, matchedOn: one.matchedOn ?? [] })),
      questions: section.questions ?? [],
    })),
  },
})

export const chartReportApi = {
  mine: (page = 1) => getJsonPage<ReportSummary>(path`/paipan/report/mine?page=${page}`),

  saveLiuyaoRecord: savesAt('/paipan/liuyao/save'),
  saveMeihuaRecord: savesAt('/paipan/meihua/save'),
  saveDaliurenRecord: savesAt('/paipan/daliuren/save'),
  saveXiaoliurenRecord: savesAt('/paipan/xiaoliuren/save'),
  saveJinkoujueRecord: savesAt('/paipan/jinkoujue/save'),
  saveYinpanRecord: savesAt('/paipan/yinpan/save'),
  saveXuankongRecord: savesAt('/paipan/xuankong/save'),
  saveBazhaiRecord: savesAt('/paipan/bazhai/save'),
  saveZiweiConsumerRecord: savesAt('/paipan/ziwei/consumer-save'),

  access: (recordId: string, reportType: ReportType = 'general') =>
    getRecord<ReportAccess>(`/paipan/report/access?${toQuery({ recordId, reportType })}`),

  async preflight(recordId: string, school?: string): Promise<ReportPreflight> {
    const answer = await getRecord<ReportPreflight>(
      `/paipan/report/preflight?${toQuery({ recordId, school })}`,
    )
    return { ...answer, steps: answer.steps ?? [] }
  },

  async generate(recordId: string, options: { reportType?: ReportType; regenerate?: boolean } = {}) {
    const { reportType = 'general', regenerate = false } = options
    const body = { recordId, reportType, includeReferences: true, regenerate }
    return complete(await postForResult<ChartReport>('/paipan/report/generate', body, undefined, 120_000))
  },

  get: async (reportId: string) => complete(await getRecord<ChartReport>(path`/paipan/report/${reportId}`)),

  related: async (reportId: string) =>
    (await getJson<{ cards?: RelatedCard[] }>(path`/paipan/report/${reportId}/related`)).cards ?? [],

  async dialogue(reportId: string): Promise<ReportDialogue> {
    const answer = await getRecord<ReportDialogue>(path`/paipan/report/${reportId}/dialogue`)
    return {
      ...answer,
      turns: answer.turns ?? [],
      previousTurns: answer.previousTurns ?? [],
      discussedSectionIds: answer.discussedSectionIds ?? [],
    }
  },

  clearDialogue: (reportId: string) => deleteJson(path`/paipan/report/${reportId}/dialogue`),

  async ask(reportId: string, request: { question: string; sectionId?: string }): Promise<ReportAnswer> {
    const answer = await postForResult<ReportAnswer>(
      path`/paipan/report/${reportId}/ask`,
      request,
      undefined,
      60_000,
    )
    return { ...answer, references: answer.references ?? [], followUps: answer.followUps ?? [] }
  },

  /** Copies a report into the practitioner's workspace, and answers the copy's id. */
  importToWorkspace: (reportId: string) =>
    postForResult<{ id: string }>('/practitioner/reports/import-yunzhu', { reportId }),
}
