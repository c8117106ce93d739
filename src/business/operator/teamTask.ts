import { parsePartnerNumber } from '@/business/partners/partnerNumber'
import { readCount, readTime } from '@/core/format'

export const teamTaskTypeLabels = {
  PROMOTE: '推广拉新',
  RECRUIT: '招募站长',
  SALES: '销售冲刺',
  CUSTOM: '自定义',
}
export type TeamTaskType = keyof typeof teamTaskTypeLabels

const teamTaskTypeUnits: Partial<Record<string, string>> = { PROMOTE: '人', RECRUIT: '人', SALES: '元' }

export const nameTaskType = (type: string) => teamTaskTypeLabels[type as TeamTaskType] ?? type
export const unitOfTask = (type: string) => teamTaskTypeUnits[type] ?? ''

interface TaskTerms {
  title: string
  desc: string
  type: string
  targetValue?: number
  deadline: string
  /** "OPEN" or "CLOSED". */
  status: string
}

interface Progress {
  currentValue: number
  completedAt?: string
}

export interface TeamTaskProgress extends Progress {
  stationMasterId: string
  stationName: string
  nickname: string
}

/** As the operator sees it. */
export interface TeamTask extends TaskTerms {
  id: string
  /** Station masters to whom it is assigned. */
  total: number
  completedCount: number
  /** In percent. */
  completionRate: number
  progresses: TeamTaskProgress[]
}

/** As a station's master sees it. */
export interface MyTeamTask extends TaskTerms, Progress {
  taskId: string
  operatorName: string
}

const toTerms = (sent: Partial<TaskTerms>): TaskTerms => ({
  title: sent.title || '',
  desc: sent.desc || '',
  type: sent.type || 'CUSTOM',
  targetValue: sent.targetValue == null ? undefined : parsePartnerNumber(sent.targetValue),
  deadline: sent.deadline || '',
  status: sent.status || 'OPEN',
})

const toProgress = (sent: Partial<Progress>): Progress => ({
  currentValue: parsePartnerNumber(sent.currentValue),
  completedAt: sent.completedAt || undefined,
})

export const toTeamTask = (sent: Partial<TeamTask>): TeamTask => ({
  ...toTerms(sent),
  id: String(sent.id ?? ''),
  total: parsePartnerNumber(sent.total),
  completedCount: parsePartnerNumber(sent.completedCount),
  completionRate: parsePartnerNumber(sent.completionRate),
  progresses: (sent.progresses ?? []).map((one) => ({
    ...toProgress(one),
    stationMasterId: String(one.stationMasterId ?? ''),
    stationName: one.stationName || '',
    nickname: one.nickname || '',
  })),
})

export const toMyTeamTask = (sent: Partial<MyTeamTask>): MyTeamTask => ({
  ...toTerms(sent),
  ...toProgress(sent),
  taskId: String(sent.taskId ?? ''),
  operatorName: sent.operatorName || '',
})

/** 13/20人; without a target 13人. */
export const formatProgress = ({ type, targetValue }: TaskTerms, value: number) =>
  `${value}${targetValue ? `/${targetValue}` : ''}${unitOfTask(type)}`

export function describeDeadline(deadline: string, now = Date.now()) {
  const end = readTime(deadline)?.ms
  const days = end === undefined ? 99 : Math.ceil((end - now) / 86_400_000)
  const near = days < 0 ? '已截止' : '今日截止'
  return { label: days > 0 ? `剩 ${days} 天` : near, tone: days <= 3 ? 'warning' : undefined }
}

export const blankTaskForm = () => ({
  title: '',
  desc: '',
  type: 'PROMOTE' as TeamTaskType,
  targetValue: '',
  /** A day, such as 2026-07-31. */
  deadline: '',
})
export type TaskForm = ReturnType<typeof blankTaskForm>

/** The first thing that is missing. */
export function checkTaskForm({ title, type, targetValue, deadline }: TaskForm): string | undefined {
  if (!title.trim()) return '请填写任务标题'
  if (!deadline) return '请选择截止日期'
  if (type !== 'CUSTOM' && !readCount(targetValue, 1)) return '请填写目标值（正整数）'
}

export const toNewTask = ({ title, desc, type, targetValue, deadline }: TaskForm) => ({
  title: title.trim(),
  desc: desc.trim() || undefined,
  type,
  targetValue: type === 'CUSTOM' ? undefined : readCount(targetValue),
  deadline: new Date(`${deadline}T23:59:59`).toISOString(),
})
