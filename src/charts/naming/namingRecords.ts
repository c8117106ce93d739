import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  moveOlderRecords,
} from '@/charts/records/chartHistoryStore'
import { formatDateTime } from '@/core/format'
import { readStorage, writeStorage } from '@/platform/storage'
import type { NameScores } from './nameDetail'
import type { NameAnalysisRequest, NamingRequest } from './namingRequests'

interface Dated {
  /** When it was saved, "2026-01-01 12:00". */
  dateText: string
}

export type NamingRecord = NamingRequest & Dated & ChartHistoryRecord
export type NameAnalysisRecord = NameAnalysisRequest & Dated & { score: number } & ChartHistoryRecord

const sameNaming = (record: NamingRequest) =>
  JSON.stringify([
    ...[record.surname, record.gender, record.nameType, record.style, record.birth],
    ...[record.fixChar ?? '', record.blockChars ?? ''],
  ])

export const qimingRecordStore = createChartHistoryStore<NamingRequest & Dated>('vexo:qiming-records', {
  sameAs: (stored, record) => sameNaming(stored) === sameNaming(record),
})

const sameAnalysis = ({ name, gender, birth }: NameAnalysisRequest) => JSON.stringify([name, gender, birth])

export const xingmingRecordStore = createChartHistoryStore<NameAnalysisRequest & Dated & { score: number }>(
  'vexo:xingming-records',
  {
    sameAs: (stored, record) => sameAnalysis(stored) === sameAnalysis(record),
  },
)

export const keepNaming = (request: NamingRequest) =>
  qimingRecordStore.save({ ...request, dateText: formatNowDateText() })

export const keepNameAnalysis = (request: NameAnalysisRequest, score: number) =>
  xingmingRecordStore.save({ ...request, score, dateText: formatNowDateText() })

export function loadQimingRecords(): NamingRecord[] {
  moveOlderRecords('vexo:qiming-history', qimingRecordStore, (entry) => entry as unknown as NamingRecord)
  return qimingRecordStore.load()
}

export function loadXingmingRecords(): NameAnalysisRecord[] {
  moveOlderRecords(
    'vexo:xingming-history',
    xingmingRecordStore,
    (entry) => entry as unknown as NameAnalysisRecord,
  )
  return xingmingRecordStore.load()
}

export const removeQimingRecords = qimingRecordStore.remove
export const togglePinQimingRecords = qimingRecordStore.togglePin
export const clearQimingRecords = qimingRecordStore.clear
export const removeXingmingRecords = xingmingRecordStore.remove
export const togglePinXingmingRecords = xingmingRecordStore.togglePin
export const clearXingmingRecords = xingmingRecordStore.clear

/** One for each full name, whatever the gender. */
export interface NamingFavorite extends Dated {
  name: string
  gender: string
  score: number
  subScores: NameScores
}

const favoritesKey = 'vexo:qiming-favorites'

/** Newest first. */
export function readNamingFavorites(): NamingFavorite[] {
  try {
    const list: unknown = JSON.parse(readStorage(favoritesKey, '[]'))
    return Array.isArray(list) ? list : []
  } catch {
    return []
  }
}

export const writeNamingFavorites = (list: NamingFavorite[]) =>
  writeStorage(favoritesKey, JSON.stringify(list.slice(0, 50)))

/** Whether the name is a favourite now. */
export function toggleNamingFavorite(entry: Omit<NamingFavorite, 'dateText'>): boolean {
  const list = readNamingFavorites()
  const others = list.filter(({ name }) => name !== entry.name)
  const isNew = others.length === list.length
  writeNamingFavorites(isNew ? [{ ...entry, dateText: formatNowDateText() }, ...list] : others)
  return isNew
}

/** "2026-01-01 12:00" */
export const formatNowDateText = () => formatDateTime(Date.now())
