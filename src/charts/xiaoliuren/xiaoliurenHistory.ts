import { type ChartHistoryRecord, createChartHistoryStore } from '@/charts/records/chartHistoryStore'

export interface XiaoliurenCast {
  matter: string
  year: number
  month: number
  day: number
  hour: number
  minute: number
  /** "daojia", "jiangshi" or "jiangshi2" */
  school: string
  /** "time" or "number" */
  qikeMode: string
  /** As typed, for a cast by numbers. */
  numbers?: string
  /** Where the hour fell. */
  palace: string
}

export type XiaoliurenRecord = XiaoliurenCast & ChartHistoryRecord

const identity = (cast: XiaoliurenCast) =>
  JSON.stringify([
    ...[cast.matter, cast.year, cast.month, cast.day, cast.hour, cast.minute],
    ...[cast.school, cast.qikeMode, cast.numbers ?? ''],
  ])

export const xiaoliurenHistoryStore = createChartHistoryStore<XiaoliurenCast>('vexo:xiaoliuren-history', {
  sameAs: (stored, cast) => identity(stored) === identity(cast),
})

export const loadXiaoliurenRecords = xiaoliurenHistoryStore.load
export const removeXiaoliurenRecords = xiaoliurenHistoryStore.remove
export const togglePinXiaoliurenRecords = xiaoliurenHistoryStore.togglePin
