import { toBeijingDate } from '@server/base/beijingTime'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import type { InstituteTask, InstituteTaskTemplate, PeriodUnit } from '@/business/institute/records'
import { listHeldEvents } from './events'
import { type Member, yearOf } from './members'
import { contents } from './shelf'

export interface Task extends InstituteTask {
  userId: string
  /** The day for whose month, quarter or year it was set. */
  setAt: string
}

// biome-ignore format: one template a line
export const templates: (InstituteTaskTemplate & { description: string })[] = [
  { id: 'salon', taskType: 'SALON', title: '主持沙龙分享', periodUnit: 'MONTH', requiredCount: 12, description: '在院内或驿站主讲一场，以签到记录为准。' },
  { id: 'article', taskType: 'ARTICLE', title: '发布研究文章', periodUnit: 'MONTH', requiredCount: 12, description: '写透一个问题，引文注明出处。' },
  { id: 'live', taskType: 'LIVE', title: '直播讲座', periodUnit: 'QUARTER', requiredCount: 4, description: '公开讲一场，并留出答问的时间。' },
  { id: 'forum', taskType: 'OFFLINE_EVENT', title: '参与线下活动', periodUnit: 'YEAR', requiredCount: 1, description: '在年度论坛或同等规模的活动上发言。' },
]

const yearlyCount = templates.reduce((sum, { requiredCount }) => sum + requiredCount, 0)

const toDeed = (id: string, userId: string, taskType: Task['taskType'], title: string, at: string): Task => ({
  id,
  userId,
  taskType,
  title,
  status: 'VERIFIED',
  setAt: at,
  completedAt: at,
})

/** At first, the events that were held and the papers that were written. */
export const tasks = keep((): Task[] => [
  ...listHeldEvents().map(({ id, lecturerId, type, title, scheduleAt }) =>
    toDeed(`event-${id}`, lecturerId, type === 'COURSE' ? 'OFFLINE_EVENT' : type, title, scheduleAt),
  ),
  ...contents.records.map(({ id, authorId, title, createdAt }) =>
    toDeed(`content-${id}`, authorId, 'ARTICLE', title, createdAt),
  ),
])

/** Counted from 0. */
export const quarterOf = (time?: string) => Math.floor((Number(toBeijingDate(time).slice(5, 7)) - 1) / 3)

function periodOf(unit: PeriodUnit, time?: string): string {
  if (unit === 'MONTH') return toBeijingDate(time).slice(0, 7)
  return unit === 'QUARTER' ? `${yearOf(time)}-Q${quarterOf(time) + 1}` : String(yearOf(time))
}

/** The newest first. */
export const listTasks = (userId: string, year = yearOf()) =>
  tasks.records
    .filter((task) => task.userId === userId && yearOf(task.setAt) === year)
    .sort((one, other) => Date.parse(other.setAt) - Date.parse(one.setAt))

export const listVerified = (userId: string, year?: number) =>
  listTasks(userId, year).filter(({ status }) => status === 'VERIFIED')

/** Gives a lecturer the tasks of this month, quarter and year that they do not have yet. */
export function setDueTasks({ id, userId, status, seatType }: Member): void {
  if (status !== 'ACTIVE' || seatType !== 'LECTURE') return
  const own = listTasks(userId)
  const setAt = new Date().toISOString()
  for (const { taskType, title, description, periodUnit } of templates) {
    const period = periodOf(periodUnit)
    if (own.some((task) => task.taskType === taskType && periodOf(periodUnit, task.setAt) === period))
      continue
    const task = {
      id: `${id}-${taskType}-${period}`,
      userId,
      taskType,
      title: `${title}（${period}）`,
      description,
    }
    tasks.records.push({ ...task, status: 'PENDING', setAt })
  }
}

export const countTasks = ({ userId, seatType }: Member) => ({
  tasksCompleted: listVerified(userId).length,
  tasksRequired: seatType === 'LECTURE' ? yearlyCount : 0,
})

addPersonalData('profile', 'instituteTasks', ownRecords(tasks))
