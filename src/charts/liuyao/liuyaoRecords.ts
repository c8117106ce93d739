import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  moveOlderRecords,
  toParamsRecord,
} from '@/charts/records/chartHistoryStore'
import type { LiuyaoChart, LiuyaoParams } from './liuyaoChart'

export interface LiuyaoCast {
  params: LiuyaoParams
  summary: string
}

export type LiuyaoRecord = LiuyaoCast & ChartHistoryRecord

/** The form in which a cast is stored and compared: the matter plays no part in telling casts apart. */
const identity = ({ params }: LiuyaoCast) => JSON.stringify({ ...params, matter: '' })

export const liuyaoRecordStore = createChartHistoryStore<LiuyaoCast>('vexo:liuyao-records', {
  sameAs: (stored, cast) => identity(stored) === identity(cast),
})

export function loadLiuyaoRecords(): LiuyaoRecord[] {
  moveOlderRecords('vexo:liuyao-history', liuyaoRecordStore, toParamsRecord<LiuyaoCast['params']>)
  return liuyaoRecordStore.load()
}

export function saveLiuyaoCast(params: LiuyaoParams, { chart }: LiuyaoChart): void {
  const movingCount = chart.lines.filter(({ movingMark }) => movingMark).length
  const summary = `${chart.benShort} → ${chart.bianShort} · ${movingCount ? `${movingCount}爻动` : '静卦'}`
  liuyaoRecordStore.save({ params, summary })
}

export const removeLiuyaoRecords = liuyaoRecordStore.remove
export const togglePinLiuyaoRecords = liuyaoRecordStore.togglePin
export const clearLiuyaoRecords = liuyaoRecordStore.clear
