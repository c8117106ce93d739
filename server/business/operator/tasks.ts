import { describePerson } from '@server/base/accounts'
import { toBeijingTime } from '@server/base/beijingTime'
import { daysAgo, keep, newestFirst } from '@server/base/records'
import { listCommissions } from '@server/business/partners/commissions'
import { listBindings } from '@server/business/partners/customers'
import { firstOperatorId } from '@server/business/partners/firstStations'
import { findStation, findStationOf, type Station } from '@server/business/partners/stations'
import type { TeamTaskType } from '@/business/operator/teamTask'
import { roundPrice } from '@/core/format'

export interface Task {
  id: string
  operatorId: string
  title: string
  desc: string
  type: TeamTaskType
  targetValue?: number
  createdAt: string
  deadline: string
  closedAt?: string
  /** Those that were in service when it was published. */
  stationIds: string[]
  /** When each station has marked it as done; only for a task that the server cannot count. */
  doneAt: Partial<Record<string, string>>
  requestId?: string
}

function firstTasks(): Task[] {
  const given = { operatorId: firstOperatorId, stationIds: ['9002', '9003', '9004', '9005', '9006'] }
  const rows: Omit<Task, keyof typeof given>[] = [
    {
      id: 'task-3',
      type: 'CUSTOM',
      title: '转发《论语》共读海报',
      desc: '发到自己的书友群，并写两句你读这一章的体会。',
      createdAt: daysAgo(4),
      deadline: daysAgo(-3),
      doneAt: { 9003: daysAgo(3), 9004: daysAgo(1) },
    },
    {
      id: 'task-2',
      type: 'SALES',
      title: '好课荐读月',
      desc: '完成者获月度之星表彰与首页资源位。',
      targetValue: 1500,
      createdAt: daysAgo(20),
      deadline: daysAgo(-10),
      doneAt: {},
    },
    {
      id: 'task-1',
      type: 'PROMOTE',
      title: '书友带书友',
      desc: '每站请来两位新书友，完成者在团队例会上分享经验。',
      targetValue: 2,
      createdAt: daysAgo(100),
      deadline: daysAgo(30),
      closedAt: daysAgo(29),
      doneAt: {},
    },
  ]
  return rows.map((row) => ({ ...given, ...row }))
}

export const teamTasks = keep(firstTasks)

export const listTasks = (isWanted: (task: Task) => boolean) =>
  teamTasks.records.filter(isWanted).sort(newestFirst)

type Deed = { at: string; value: number }

/** What counts for each kind of task, whenever it has happened. */
const deedsOf: Record<TeamTaskType, (station: Station, task: Task) => Deed[]> = {
  PROMOTE: (station) => listBindings(station).map(({ boundAt }) => ({ at: boundAt, value: 1 })),
  RECRUIT: (station) =>
    listBindings(station).flatMap(({ id }) => {
      const opened = findStationOf(id)
      return opened?.expireAt ? { at: opened.createdAt, value: 1 } : []
    }),
  SALES: (station) =>
    listCommissions(station).map(({ createdAt, amount }) => ({ at: createdAt, value: amount })),
  CUSTOM: ({ id }, { doneAt }) => (doneAt[id] ? [{ at: doneAt[id], value: 1 }] : []),
}

/** Nothing counts before the task was published, after its deadline, or after it was closed. */
export function measureProgress(task: Task, station: Station) {
  const { type, createdAt, deadline, closedAt = deadline, targetValue = 1 } = task
  const deeds = deedsOf[type](station, task)
    .filter(({ at }) => at >= createdAt && at <= deadline && at <= closedAt)
    .sort((one, other) => one.at.localeCompare(other.at))
  let currentValue = 0
  let completedAt: string | undefined
  for (const { at, value } of deeds) {
    currentValue = roundPrice(currentValue + value)
    if (currentValue >= targetValue) completedAt ??= at
  }
  return { currentValue, completedAt }
}

export const describeTerms = ({ title, desc, type, targetValue, deadline, closedAt }: Task) => ({
  title,
  desc,
  type,
  targetValue,
  deadline: toBeijingTime(deadline),
  status: closedAt ? 'CLOSED' : 'OPEN',
})

/** As its operator sees it. */
export function describeTask(task: Task) {
  const progresses = task.stationIds
    .flatMap((id) => findStation(id) ?? [])
    .map((station) => ({
      stationMasterId: station.userId,
      stationName: station.name,
      nickname: describePerson(station.userId).nickname,
      ...measureProgress(task, station),
    }))
    .sort((one, other) => other.currentValue - one.currentValue)
  const completedCount = progresses.filter(({ completedAt }) => completedAt).length
  const completionRate = Math.round((completedCount / (progresses.length || 1)) * 100)
  return {
    id: task.id,
    ...describeTerms(task),
    total: progresses.length,
    completedCount,
    completionRate,
    progresses,
  }
}
