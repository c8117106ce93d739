import { recordReader } from '@/core/server/recordReader'
import type { PractitionerBrand } from '@/workspace/practitioner/practitioner'

export const reportStatusLabels = {
  draft: { label: '草稿' },
  final: { label: '已定稿', tone: 'info' },
  delivered: { label: '已交付', tone: 'success' },
}
export type ReportStatus = keyof typeof reportStatusLabels

export interface ReportChapter {
  key: string
  title: string
  body: string
  /** The body is a draft of the AI that nobody has edited since. */
  ai?: boolean
  /** Computed by the chart engine. */
  deterministic?: boolean
}

export interface RecipientRequest {
  id: string
  nickname: string
  actorId: string
}

/** What a practitioner writes for one client. */
export interface PractitionerReport {
  id: string
  title: string
  type: string
  typeLabel: string
  toolKey?: string
  clientName: string
  clientBirth?: string
  /** The chart as its page has handed it over; the workspace never looks into `data`. */
  paipan?: { toolKey: string; toolLabel: string; data?: unknown; summary: string }
  chapters: ReportChapter[]
  status: ReportStatus
  /** Names the version: the server refuses a write that brings an older one. */
  updatedAt?: string
  /** While it is there the client's link opens, and the text is locked. */
  shareToken?: string
  sharedAt?: string
  deliverySnapshot?: { version: number; recipientRequest?: RecipientRequest }
}

const blankReport: PractitionerReport = {
  id: '',
  title: '',
  type: '',
  typeLabel: '',
  clientName: '',
  chapters: [{ key: '', title: '', body: '' }],
  status: 'draft',
}

export const toReport = recordReader(blankReport)

export type ReportSummary = Pick<
  PractitionerReport,
  'id' | 'title' | 'status' | 'typeLabel' | 'updatedAt' | 'shareToken' | 'paipan'
>

export type NewReport = Pick<
  PractitionerReport,
  'toolKey' | 'type' | 'typeLabel' | 'title' | 'clientName' | 'clientBirth' | 'paipan' | 'chapters'
>

/** What stands on the pages that the client reads. */
export type ReportText = Pick<
  PractitionerReport,
  'title' | 'typeLabel' | 'clientName' | 'clientBirth' | 'chapters' | 'sharedAt'
> & { paipan?: { toolLabel: string; summary: string } }

export const toReportText = recordReader<ReportText>({
  title: '',
  typeLabel: '',
  clientName: '',
  chapters: [{ key: '', title: '', body: '' }],
})

export interface SharedReport extends ReportText {
  brand: PractitionerBrand
  voiceReportId?: string
  /** The voice reading opens once the practitioner has bound a client's account to the report. */
  voiceRecipientRequired?: boolean
  aiVoiceDisclosure?: string
}

export interface ReportQuota {
  used: number
  limit?: number
  unlimited: boolean
}

/** The AI never touches what the engine has computed. */
export const isDeterministicChapter = ({ deterministic, title }: ReportChapter) =>
  deterministic === true || /盘面事实|起[盘卦局课]校验/.test(title)

/** By these words in its message a refusal tells that the server holds something newer. */
export const conflicts = {
  edited: '其他设备修改',
  delivered: '报告已交付',
  moved: '报告状态已变化',
  relinked: '交付链接已更新',
}

export const questionsUsedUp = '今天的提问次数已用完'
