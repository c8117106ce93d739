import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  moveOlderRecords,
  toParamsRecord,
} from '@/charts/records/chartHistoryStore'

export interface BazhaiParams {
  customer: string
  /** An index of the 24 mountains. */
  sitting: number
  gender: 'male' | 'female'
  /** 0 when no birth date was given. */
  birthYear: number
  /** Month and day are both known or both missing. */
  birthMonth?: number
  birthDay?: number
}

export interface BazhaiCast {
  params: BazhaiParams
  /** "坎宅 壬山丙向 · 离命" */
  summary: string
}

export type BazhaiRecord = BazhaiCast & ChartHistoryRecord

/** Another name for the customer does not make another chart. */
export const bazhaiRecordStore = createChartHistoryStore<BazhaiCast>('vexo:bazhai-records', {
  sameAs: (stored, cast) =>
    (['sitting', 'gender', 'birthYear', 'birthMonth', 'birthDay'] as const).every(
      (field) => stored.params[field] === cast.params[field],
    ),
})

export function loadBazhaiRecords(): BazhaiRecord[] {
  moveOlderRecords('vexo:bazhai-history', bazhaiRecordStore, toParamsRecord<BazhaiParams>)
  return bazhaiRecordStore.load()
}
