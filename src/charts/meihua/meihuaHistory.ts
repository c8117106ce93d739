import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  moveOlderRecords,
} from '@/charts/records/chartHistoryStore'
import type { MeihuaCastParams } from './meihuaChart'

export interface MeihuaReading {
  matter: string
  /** "2026年07月10日 09:05" */
  dateText: string
  /** "乾为天 之 天风姤" */
  guaText: string
  params: Partial<MeihuaCastParams>
}

export type MeihuaRecord = MeihuaReading & ChartHistoryRecord

export const meihuaHistoryStore = createChartHistoryStore<MeihuaReading>('vexo:meihua-history', {
  max: 100,
  sameAs: (stored, record) =>
    stored.matter === record.matter &&
    stored.dateText === record.dateText &&
    stored.guaText === record.guaText,
})

export function loadMeihuaRecords(): MeihuaRecord[] {
  moveOlderRecords('vexo:meihua:history', (entry) => {
    const { matter = '', dateText = '', guaText = '', params = {} } = entry as Partial<MeihuaReading>
    meihuaHistoryStore.save({ matter, dateText, guaText, params })
  })
  return meihuaHistoryStore.load()
}

export const saveMeihuaHistory = meihuaHistoryStore.save
export const removeMeihuaHistory = meihuaHistoryStore.remove
export const togglePinMeihuaHistory = meihuaHistoryStore.togglePin
export const clearMeihuaHistory = meihuaHistoryStore.clear
