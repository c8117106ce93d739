import type { AssessmentTier, InstituteAssessment, TaskType } from '@/business/institute/records'
import { yearOf } from './members'
import { listVerified, quarterOf } from './tasks'

const pointsFor: Partial<Record<TaskType, number>> = { SALON: 15, LIVE: 12, ARTICLE: 10, OFFLINE_EVENT: 30 }

/** Any one of them is enough. Teaching at a flagship station is recorded by no task yet. */
const offlineWays: [type: string, taskType: TaskType | undefined, required: number][] = [
  ['MONTHLY_SALON', 'SALON', 6],
  ['QUARTERLY_EVENT', 'OFFLINE_EVENT', 1],
  ['FLAGSHIP_STATION', undefined, 2],
]

const [yearLine, quarterLine] = [100, 15]

/** Only quarters that are over can put a seat at risk, and none in the year of joining. */
function tierOf(points: number, isOfflineMet: boolean, isNew: boolean): AssessmentTier {
  if (points >= yearLine) return isOfflineMet ? 'FULL_REFUND' : 'HALF_REFUND'
  return !isNew && points < quarterOf() * quarterLine ? 'AT_RISK' : 'KEEP'
}

/** This year's, from the tasks that have been verified. */
export function assess(userId: string, joinYear: number): InstituteAssessment {
  const verified = listVerified(userId)
  const pointItems = verified.map(({ taskType, title, completedAt, setAt }) => ({
    pointType: taskType,
    points: pointsFor[taskType] ?? 0,
    remark: title,
    createdAt: completedAt ?? setAt,
  }))
  const sum = (items: typeof pointItems) => items.reduce((all, { points }) => all + points, 0)
  const detail = offlineWays.map(([type, taskType, required]) => ({
    type,
    required,
    count: verified.filter((task) => task.taskType === taskType).length,
  }))
  const met = detail.some(({ count, required }) => count >= required)
  return {
    year: yearOf(),
    tier: tierOf(sum(pointItems), met, joinYear === yearOf()),
    points: sum(pointItems),
    quarterPoints: [0, 1, 2, 3].map((quarter) =>
      sum(pointItems.filter(({ createdAt }) => quarterOf(createdAt) === quarter)),
    ),
    pointItems,
    offline: { met, detail },
  }
}
