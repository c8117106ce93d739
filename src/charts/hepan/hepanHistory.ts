import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  moveOlderRecords,
} from '@/charts/records/chartHistoryStore'
import { isRecord } from '@/core/server/isRecord'
import { type HepanParams, makeHepanParamsKey } from './hepanParams'

interface HepanCast {
  params: HepanParams
  summary: string
}

export type HepanRecord = HepanCast & ChartHistoryRecord

const isPair = (params: unknown): params is HepanParams =>
  isRecord(params) && isRecord(params.a) && isRecord(params.b)

export const hepanHistoryStore = createChartHistoryStore<HepanCast>('vexo:hepan-records', {
  sameAs: (stored, { params }) =>
    isPair(stored.params) && makeHepanParamsKey(stored.params) === makeHepanParamsKey(params),
})

export function loadHepanHistory(): HepanRecord[] {
  moveOlderRecords('vexo:hepan-history', hepanHistoryStore, ({ params, summary }) =>
    isPair(params) ? { params, summary: String(summary ?? '') } : undefined,
  )
  return hepanHistoryStore.load().filter(({ params }) => isPair(params))
}

export const removeHepanHistory = hepanHistoryStore.remove
export const togglePinHepanHistory = hepanHistoryStore.togglePin
export const clearHepanHistory = hepanHistoryStore.clear
