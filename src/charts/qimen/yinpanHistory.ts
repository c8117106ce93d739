import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  moveOlderRecords,
} from '@/charts/records/chartHistoryStore'

/** The parameters of a yinpan chart. Records are the same when the JSON texts are, so the order of fields counts. */
export interface YinpanParams {
  matter: string
  year: number
  month: number
  day: number
  hour: number
  minute: number
  panType: 'hour'
  /** Such as 阳遁3局, or "" for the ju of the moment. */
  customJu: string
  trueSolar: boolean
  lat: number
  lng: number
}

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
  moveOlderRecords('vexo:yinpan-history', yinpanHistoryStore, ({ params, summary }) =>
    params
      ? { params: params as YinpanParams, summary: typeof summary === 'string' ? summary : '' }
      : undefined,
  )
  return yinpanHistoryStore.load()
}

export const saveYinpanHistory = (params: YinpanParams, summary: string) =>
  yinpanHistoryStore.save({ params, summary })
export const removeYinpanHistory = yinpanHistoryStore.remove
export const togglePinYinpanHistory = yinpanHistoryStore.togglePin
export const clearYinpanHistory = yinpanHistoryStore.clear
