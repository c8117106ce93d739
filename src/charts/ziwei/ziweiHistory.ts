import { type ChartHistoryRecord, createChartHistoryStore } from '@/charts/records/chartHistoryStore'
import type { ZiweiInput } from './ziweiInput'

export type ZiweiRecord = ZiweiInput & ChartHistoryRecord

/** Minute, place and the Sun's time do not make another chart. */
export const ziweiHistoryStore = createChartHistoryStore<ZiweiInput>('vexo:ziwei-history', {
  sameAs: (stored, cast) =>
    (['name', 'gender', 'y', 'm', 'd', 'hour'] as const).every((field) => stored[field] === cast[field]),
})

export const loadZiweiHistory = ziweiHistoryStore.load
export const removeZiweiHistory = ziweiHistoryStore.remove
export const togglePinZiweiHistory = ziweiHistoryStore.togglePin
