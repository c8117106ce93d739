import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  moveOlderRecords,
  toParamsRecord,
} from '@/charts/records/chartHistoryStore'
import type { YinpanParams } from './yinpanParams'

export interface YinpanCast {
  params: YinpanParams
  /** "时盘·阳遁3局" */
  summary: string
}

export type YinpanRecord = YinpanCast & ChartHistoryRecord

export const yinpanHistoryStore = createChartHistoryStore<YinpanCast>('vexo:yinpan-records', {
  sameAs: (stored, cast) => JSON.stringify(stored.params) === JSON.stringify(cast.params),
})

export function loadYinpanHistory(): YinpanRecord[] {
  moveOlderRecords('vexo:yinpan-history', yinpanHistoryStore, toParamsRecord<YinpanParams>)
  return yinpanHistoryStore.load()
}

export const saveYinpanHistory = (params: YinpanParams, summary: string) =>
  yinpanHistoryStore.save({ params, summary })
export const removeYinpanHistory = yinpanHistoryStore.remove
export const togglePinYinpanHistory = yinpanHistoryStore.togglePin
export const clearYinpanHistory = yinpanHistoryStore.clear
