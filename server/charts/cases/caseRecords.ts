import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep, keepShared } from '@server/base/records'
import { type AspectTexts, toCaseChart } from '@/charts/cases/baziCase'
import {
  type CaseSubmission,
  type CaseSubmissionRecord,
  castCasePillars,
} from '@/charts/cases/caseSubmission'
import { historicLives } from './historicLives'
import { presentLives } from './presentLives'
import type { SeededLife } from './seededLife'

/** A life beside the chart that it began with. Only an approved one is in the library. */
export interface StoredCase extends Omit<CaseSubmission, 'consent'>, Pick<CaseSubmissionRecord, 'status'> {
  id: string
  source: SeededLife['source']
  /** Who has submitted it. Readers are never told. */
  userId?: string
  reviewNote?: string
  commentarySrc?: string
  /** Those before the server started. */
  pastAttempts: number
}

export const cases = keepShared<StoredCase>()

/** The tools cast no chart before this year, so an earlier life keeps its pillars alone. */
export const firstCastYear = 1900

cases.sow(() =>
  [...presentLives, ...historicLives].map(({ born, events, ...life }): StoredCase => {
    const [birthYear, birthMonth, birthDay, birthHour] = born
    const birth = { birthYear, birthMonth, birthDay, birthHour }
    return {
      ...life,
      ...toCaseChart(castCasePillars(birth)),
      ...(birthYear >= firstCastYear && birth),
      events: Object.entries(events).map(([year, event]) => ({ year: Number(year), event })),
      status: 'APPROVED',
    }
  }),
)

export const listApproved = () => cases.records.filter(({ status }) => status === 'APPROVED')

export interface StoredAttempt {
  userId: string
  caseId: string
  guess: AspectTexts
  revealed: boolean
  selfScore: number | null
}

export const attempts = keep((): StoredAttempt[] => [])

addPersonalData('posts', 'caseSubmissions', ownRecords(cases, ['reviewNote']))
addPersonalData('learning', 'caseAttempts', ownRecords(attempts))
