import { isRecord } from '@/core/server/isRecord'
import { readStorage, storage } from '@/platform/storage'

/**
 * A tool's list without pins or groups: one JSON text under its key, the newest entry first. The history of all tools
 * reads the same text, so an entry is stored just as it is given.
 */
export interface PlainHistory<Entry> {
  /** What cannot be read counts as empty, and the next save replaces it. */
  load(): Entry[]
  /** Whether the entry is there now: a full storage keeps none. */
  save(entry: Entry): boolean
  /** Returns what brings the entries back. */
  clear(): () => void
}

interface PlainHistoryOptions<Entry> {
  max?: number
  /** Entries for which this is equal are the same cast: the new one goes to the top and the old one away. */
  identify?: (entry: Entry) => unknown
  /** The same cast stays as it is and where it is instead. */
  keepOlder?: boolean
}

export function createPlainHistory<Entry extends object>(
  key: string,
  { max = 50, identify, keepOlder }: PlainHistoryOptions<Entry> = {},
): PlainHistory<Entry> {
  function load(): Entry[] {
    const value = readStorage<unknown>(key, [])
    try {
      const list: unknown = typeof value === 'string' ? JSON.parse(value) : value
      return Array.isArray(list) ? (list.filter(isRecord) as Entry[]) : []
    } catch {
      return []
    }
  }

  function write(list: Entry[]): boolean {
    try {
      storage.set(key, JSON.stringify(list))
      return true
    } catch {
      return false
    }
  }

  function save(entry: Entry): boolean {
    const list = load()
    const others = identify ? list.filter((stored) => identify(stored) !== identify(entry)) : list
    if (keepOlder && others.length < list.length) return true
    return write([entry, ...others].slice(0, max))
  }

  function clear() {
    const list = load()
    write([])
    return () => void write(list)
  }

  return { load, save, clear }
}

export interface PlainHistoryEntry<Params> {
  params: Params
  summary: string
  /** When it was saved, in milliseconds. */
  ts: number
}

/** The commonest plain list: what each chart was cast from, and one line about what came out. */
export function createParamsHistory<Params extends object>(
  key: string,
  identify: (params: Params) => unknown = JSON.stringify,
) {
  const history = createPlainHistory<PlainHistoryEntry<Params>>(key, {
    identify: ({ params }) => params && identify(params),
  })
  return {
    load: () => history.load().filter(({ params }) => isRecord(params)),
    save: (params: Params, summary: string) => history.save({ params, summary, ts: Date.now() }),
    clear: history.clear,
  }
}
