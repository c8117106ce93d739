import { readerId } from '@server/base/people'
import { keep } from '@server/base/records'
import type { WallClock } from '@/charts/calendar/wallClock'

export interface OldChart {
  id: string
  /** An account, or the mark of a guest's phone. */
  ownerId: string
  name: string
  birth: WallClock
  /** Degrees east; with it day and hour follow the Sun. */
  longitude?: number
  /** The one trade of its table of ten gods. */
  trade?: { tradeNo: string; isPaid: boolean }
}

export const oldCharts = keep((): OldChart[] => [
  {
    id: '1001',
    ownerId: readerId,
    name: '林清和',
    birth: { year: 1990, month: 3, day: 7, hour: 8, minute: 30 },
    longitude: 120.16,
  },
])

export const findOldChart = (id?: string) => oldCharts.records.find((chart) => chart.id === id)
export const listOldCharts = (ownerId: string) =>
  oldCharts.records.filter((chart) => chart.ownerId === ownerId)
export const findTrade = (tradeNo?: string) =>
  oldCharts.records.map(({ trade }) => trade).find((trade) => trade && trade.tradeNo === tradeNo)
