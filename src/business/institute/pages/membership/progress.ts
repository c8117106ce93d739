import type {
  InstituteAssessment,
  InstituteTask,
  InstituteTaskTemplate,
  MyInstituteMembership,
  PeriodUnit,
} from '@/business/institute/records'
import { getOfflineShareKindLabel } from '@/business/institute/vocabulary'

export const periods: Record<PeriodUnit, { label: string; pace: string }> = {
  MONTH: { label: '本月任务', pace: '每月' },
  QUARTER: { label: '本季任务', pace: '每季度' },
  YEAR: { label: '年度任务', pace: '每年' },
}

/** Older memberships name no seat: those with tasks are the lecturers'. */
export const isSharingMember = ({ seatType, tasksRequired = 0 }: MyInstituteMembership) =>
  seatType ? seatType === 'LECTURE' : tasksRequired > 0

/** The verified tasks of the year, by how often their kind is asked for. */
export function sumUpPeriods(tasks: InstituteTask[], templates: InstituteTaskTemplate[]) {
  const unitOf = new Map(templates.map(({ taskType, periodUnit }) => [taskType, periodUnit]))
  return Object.entries(periods).map(([unit, { label }]) => {
    const total = templates
      .filter(({ periodUnit }) => periodUnit === unit)
      .reduce((sum, { requiredCount }) => sum + (requiredCount ?? 0), 0)
    const verified = tasks.filter(
      ({ status, taskType }) => status === 'VERIFIED' && (unitOf.get(taskType) ?? 'YEAR') === unit,
    )
    return { label, total, done: Math.min(verified.length, total || 999) }
  })
}

/** What would lead to the next tier. */
export function describeNextStep({ tier, points, offline }: InstituteAssessment): string {
  const gap = Math.max(0, 100 - points)
  const open = offline.detail.find(({ count, required }) => count < required)
  const offlineStep = open
    ? `再完成 ${open.required - open.count} 场「${getOfflineShareKindLabel(open.type)}」`
    : '完成任一线下分享指标'
  const guides = {
    FULL_REFUND: '积分与线下分享双达标，已进入年度卓越档，保持高质量输出',
    HALF_REFUND: `积分已达标，${offlineStep}（三选一）即可进入年度卓越档`,
    KEEP: `距年度卓越线还差 ${gap} 分${offline.met ? '' : '，线下分享指标也需达标'}——继续积累成果`,
    AT_RISK: `积分低于警戒线（季度 15 分 / 年度 60 分），连续不达标将自动转研修席——尽快安排一次分享${gap ? `，距卓越线还差 ${gap} 分` : ''}`,
  }
  return (tier && guides[tier]) ?? ''
}
