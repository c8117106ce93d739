import type { Appointment } from '@/workspace/appointments/appointment'
import type { ProStanding } from '@/workspace/practitioner/practitioner'
import type { ReportSummary } from '@/workspace/reports/report'

export interface WorkspaceStat {
  /** "pending" counts the consultations that wait for an answer. */
  key: string
  label: string
  value: string | number
  hint?: string
}

export interface WorkspaceReminder {
  id: string
  clientId: string
  kind: string
  client?: { name?: string }
  /** What the practitioner could write to the client. */
  aiDraft?: string | null
}

export interface WorkspaceHome {
  stats: WorkspaceStat[]
  /** Today's. */
  appointments: Appointment[]
  /** Of the last days before today, those that were neither finished nor cancelled. */
  unfinished: Appointment[]
  /** Of the days after today, but for those that were cancelled. */
  upcoming: Appointment[]
  reminders: WorkspaceReminder[]
  recentReports: Pick<ReportSummary, 'id' | 'title' | 'status'>[]
  pro?: Pick<ProStanding, 'isPro' | 'daysLeft'>
}
