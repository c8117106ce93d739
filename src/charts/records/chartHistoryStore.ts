import { isRecord } from '@/core/server/isRecord'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** What the store adds to a tool's own fields. */
export interface ChartHistoryRecord {
  id: string
  /** When it was saved, in milliseconds. */
  ts: number
  pinned?: boolean
  /** Absent, empty or "全部" for none. */
  group?: string
}

type Stored<T> = T & ChartHistoryRecord

/** The charts that a tool keeps on the device. The history of all tools reads the same keys. */
export interface ChartHistoryStore<T> {
  /** Pinned records first, then the newest. */
  load(): Stored<T>[]
  save(record: T & Partial<ChartHistoryRecord>): Stored<T>
  /** Whether the record is there: a full storage or a list full of pinned records keeps no new one. */
  isKept(id: string): boolean
  remove(ids: string[]): void
  /** Changes records where they stand. */
  amend(ids: string[], fields: Partial<T>): void
  togglePin(ids: string[]): void
  setGroup(ids: string[], group: string): void
  /** Returns what brings the records back. */
  clear(): () => void
}

interface StoreOptions<T> {
  max?: number
  /** Whether a stored record is the same chart as the new one, which then takes its place, its pin and its group. */
  sameAs?: (stored: Stored<T>, record: T) => boolean
}

export function createChartHistoryStore<T extends object>(
  key: string,
  { max = 50, sameAs }: StoreOptions<T> = {},
): ChartHistoryStore<T> {
  function read(): Stored<T>[] {
    const value = readStorage<unknown>(key, [])
    const list = (Array.isArray(value) ? value.filter(isRecord) : []) as Stored<T>[]
    if (list.every(({ id }) => id)) return list
    const upgraded = list.map((record) =>
      record.id
        ? record
        : { ...record, id: makeRecordId(), ts: typeof record.ts === 'number' ? record.ts : Date.now() },
    )
    writeStorage(key, upgraded)
    return upgraded
  }

  const change = (ids: string[], edit: (record: Stored<T>) => Stored<T>) =>
    writeStorage(
      key,
      read().map((record) => (ids.includes(record.id) ? edit(record) : record)),
    )

  return {
    load: () => read().sort((a, b) => Number(!!b.pinned) - Number(!!a.pinned) || b.ts - a.ts),
    save(record) {
      const before = read()
      const replaced = before.filter((stored) => sameAs?.(stored, record))
      const entry: Stored<T> = { ...inherit(replaced), ...record, id: makeRecordId(), ts: Date.now() }
      const list = [entry, ...before.filter((stored) => !replaced.includes(stored))]
      const pinned = list.filter((stored) => stored.pinned)
      const others = list.filter((stored) => !stored.pinned)
      writeStorage(key, [...pinned, ...others.slice(0, Math.max(0, max - pinned.length))])
      return entry
    },
    isKept: (id) => read().some((record) => record.id === id),
    remove: (ids) =>
      writeStorage(
        key,
        read().filter(({ id }) => !ids.includes(id)),
      ),
    amend: (ids, fields) => change(ids, (record) => ({ ...record, ...fields })),
    togglePin: (ids) => change(ids, (record) => ({ ...record, pinned: !record.pinned })),
    setGroup: (ids, group) => change(ids, (record) => ({ ...record, group })),
    clear() {
      const list = read()
      removeStorage(key)
      return () => writeStorage(key, list)
    },
  }
}

/** A chart is saved each time it is opened, which must not undo how the person has sorted it. */
function inherit(replaced: ChartHistoryRecord[]): Partial<ChartHistoryRecord> {
  const group = replaced.find((record) => record.group)?.group
  return { ...(replaced.some(({ pinned }) => pinned) && { pinned: true }), ...(group && { group }) }
}

let recordCount = 0

/** The time and a counter, so that two ids of one millisecond differ. */
export function makeRecordId(): string {
  recordCount = (recordCount + 1) % 1000
  return Date.now().toString(36) + recordCount.toString(36).padStart(2, '0')
}

/**
 * Moves the list that older versions kept under `oldKey` (a list or its JSON text, newest first) into a store.
 * What cannot be read or finds no room stays for the next time.
 */
export function moveOlderRecords<T extends object>(
  oldKey: string,
  store: ChartHistoryStore<T>,
  toRecord: (entry: Record<string, unknown>) => T | undefined,
): void {
  const value = readStorage<unknown>(oldKey, '')
  if (!value) return
  try {
    const list = typeof value === 'string' ? JSON.parse(value) : value
    const records = Array.isArray(list) ? list.filter(isRecord).map(toRecord) : []
    const saved = records
      .flatMap((record) => record ?? [])
      .reverse()
      .map(store.save)
    if (saved.every(({ id }, i) => i < saved.length - 1 || store.isKept(id))) removeStorage(oldKey)
  } catch {}
}

/** For `moveOlderRecords`, where the older entries are parameters and a summary. */
export const toParamsRecord = <Params>({ params, summary }: Record<string, unknown>) =>
  params ? { params: params as Params, summary: typeof summary === 'string' ? summary : '' } : undefined

const all = '全部'

/** The names of the groups that records can be put in; "全部" stands first and for all records. */
export function createGroupStore(key: string, defaults: string[]) {
  return {
    load(): string[] {
      const stored = readStorage<unknown>(key, [])
      const names: string[] = Array.isArray(stored) && stored.length ? stored : defaults
      return names[0] === all ? names : [all, ...names.filter((name) => name !== all)]
    },
    save: (names: string[]) => writeStorage(key, [all, ...names.filter((name) => name !== all)]),
  }
}

export type ChartGroupStore = ReturnType<typeof createGroupStore>

/** "全部" counts every record, the others those in them. */
export const countGroups = (names: string[], records: Pick<ChartHistoryRecord, 'group'>[]) =>
  names.map((name) => ({
    name,
    count: name === all ? records.length : records.filter(({ group }) => group === name).length,
  }))
