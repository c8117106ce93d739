import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  moveOlderRecords,
} from '@/charts/records/chartHistoryStore'
import type { LiuyaoParams } from './liuyaoChart'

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
  moveOlderRecords('vexo:liuyao-history', ({ params, summary = '' }) => {
    if (params) liuyaoRecordStore.save({ params, summary } as LiuyaoCast)
  })
  return liuyaoRecordStore.load()
}

export const removeLiuyaoRecords = liuyaoRecordStore.remove
export const togglePinLiuyaoRecords = liuyaoRecordStore.togglePin
export const clearLiuyaoRecords = liuyaoRecordStore.clear
