import { type ChartHistoryRecord, createChartHistoryStore } from '@/charts/records/chartHistoryStore'

export interface ZiweiCast {
  name: string
  gender: '男' | '女'
  y: number
  m: number
  d: number
  hour: number
  minute: number
  city: string
  lng: number
  useTrueSolar: boolean
}

export type ZiweiRecord = ZiweiCast & ChartHistoryRecord

/** Minute, place and the Sun's time do not make another chart. */
export const ziweiHistoryStore = createChartHistoryStore<ZiweiCast>('vexo:ziwei-history', {
  sameAs: (stored, cast) =>
    (['name', 'gender', 'y', 'm', 'd', 'hour'] as const).every((field) => stored[field] === cast[field]),
})

export const loadZiweiHistory = ziweiHistoryStore.load
export const saveZiweiHistory = ziweiHistoryStore.save
export const removeZiweiHistory = ziweiHistoryStore.remove
export const togglePinZiweiHistory = ziweiHistoryStore.togglePin
export const clearZiweiHistory = ziweiHistoryStore.clear
