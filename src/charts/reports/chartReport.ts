import { path } from '@/core/server/path'

export const reportTypes = ['general', 'career', 'love', 'wealth', 'health'] as const
export type ReportType = (typeof reportTypes)[number]

export const readReportType = (value: unknown): ReportType =>
  reportTypes.find((type) => type === value) ?? 'general'

export interface ReportPillar {
  /** 年, 月, 日 or 时 */
  label: string
  gan: string
  zhi: string
  ganWuXing: string
  zhiWuXing: string
  ganShiShen: string
  zhiShiShen: string
}

export interface ReportFacts {
  pillarItems?: ReportPillar[]
  /** How many of the eight characters have each element. */
  wuXingCount?: Partial<Record<string, number>>
  geJu?: string
  yongShen?: string
  xiShen?: string
  jiShen?: string
  shenShaNames?: string[]
}

export interface ReportReference {
  evidenceId: string
  kind: 'school_theory' | 'classic_excerpt'
  source: string
  chapter?: string
  content: string
  /** What on the board has called for it. */
  matchedOn: string[]
  bookId?: string
  chapterId?: string
}

export interface ReportSection {
  /** "s1" holds the details of the board, "sDebate" what the schools differ on. */
  id: string
  type: string
  title: string
  content: string
  keyPoints: string[]
  schools: string[]
  references: ReportReference[]
  questions: string[]
}

/** A section that reads the chart: a chapter of the book. */
export const isInterpretive = ({ type }: Pick<ReportSection, 'type'>) =>
  type === 'analysis' || type === 'interpretation'

export interface GlossaryEntry {
  term: string
  group: string
  brief: string
  detail?: string
}

export interface ReportContent {
  metadata: {
    reportType: ReportType
    /** Tells the versions of one report apart. */
    generatedAt: string
    paipanType: string
  }
  summary: string
  facts: ReportFacts
  sections: ReportSection[]
  /** The board; its shape follows `paipanType`. */
  chartView?: unknown
  glossary: GlossaryEntry[]
  disclaimer: string
}

export interface ChartReport {
  id: string
  paipanRecordId: string
  /** It had been written before. */
  reused: boolean
  content: ReportContent
}

export interface ReportSummary {
  id: string
  paipanRecordId: string
  reportType: ReportType
  clientName: string
  createdAt: string
}

export interface ReportAccess {
  granted: boolean
  via?: string
  reportType: ReportType
  priceYuan: number
  memberPlans?: { priceYuan: number }[]
  includedVoiceMinutes: number
  memberMonthlyVoiceMinutes: number
}

export interface ReportPreflight {
  steps: { key: string; title: string; detail: string }[]
  /** `pai`: a school's teaching was matched; `dian`: a classic. */
  seals?: { pai: boolean; dian: boolean; schools?: string[]; evidenceCount: number }
}

export interface DialogueTurn {
  role: 'user' | 'assistant'
  content: string
}

export interface ReportDialogue {
  turns: DialogueTurn[]
  /** About earlier versions of the report. */
  previousTurns: DialogueTurn[]
  discussedSectionIds: string[]
  nextSectionId: string | null
  nextSectionTitle: string | null
  lastSectionTitle?: string
}

export interface ReportAnswer {
  answer: string
  /** Empty when the question belongs to no section. */
  sectionId: string
  sectionTitle: string
  references: ReportReference[]
  followUps: string[]
}

export interface RelatedCard {
  type: string
  id: string
  title: string
  reason: string
  target: string
}

export function buildClassicReaderLink({ kind, bookId, chapterId }: ReportReference): string | undefined {
  if (kind !== 'classic_excerpt' || !bookId) return undefined
  return path`/pkg-classics/reader/index?id=${bookId}` + (chapterId ? path`&chapterId=${chapterId}` : '')
}
