import { isRecord } from '@/core/server/isRecord'

/** Makes one value of two under the same key: the account's, and what a visitor has made on this device since. */
export type Join = (older: unknown, newer: unknown) => unknown

const isEmpty = (value: unknown) => value == null || value === '' || (Array.isArray(value) && !value.length)

/** The newer fields hold, unless they are empty: a form that was merely opened wipes no draft. */
const joinRecords = (older: object, newer: object) => ({
  ...newer,
  ...older,
  ...Object.fromEntries(Object.entries(newer).filter(([, value]) => !isEmpty(value))),
})

/** Joins lists of records, the newer first. Two records of the same name become one. */
export const joinListsBy =
  (name: (record: Record<string, unknown>) => unknown): Join =>
  (older, newer) => {
    const records = new Map<unknown, object>()
    for (const record of [newer, older].flat().filter(isRecord)) {
      const key = name(record)
      records.set(key, joinRecords(record, records.get(key) ?? {}))
    }
    return [...records.values()]
  }

const joinListsById = joinListsBy((record) => record.id ?? JSON.stringify(record))

/** Some lists and records are kept as their JSON text. */
function parse(text: unknown): object | undefined {
  try {
    const value: unknown = typeof text === 'string' && JSON.parse(text)
    return value && typeof value === 'object' ? value : undefined
  } catch {
    return undefined
  }
}

/** Lists get the entries of both and records the fields of both; of anything else the newer holds. */
export const joinValues: Join = (older, newer) => {
  if (parse(older) && parse(newer)) return JSON.stringify(joinValues(parse(older), parse(newer)))
  if (Array.isArray(older) && Array.isArray(newer)) {
    const entries = [...older, ...newer]
    return entries.some(isRecord) ? joinListsById(older, newer) : [...new Set(entries)]
  }
  if (isRecord(older) && isRecord(newer)) return joinRecords(older, newer)
  return isEmpty(newer) ? older : newer
}
