import { twoDigits } from '@/core/format'

export interface SavedBirth {
  id: string
  name: string
  /** "1990-03-07 · 男", or as much of it as is known. */
  line: string
}

/** The server has named a record's fields in three ways. */
export function toSavedBirth(record: Partial<Record<string, string | number>>): SavedBirth {
  const [, ...written] = /^(\d{4})-(\d\d?)-(\d\d?)/.exec(String(record.clientBirth)) ?? []
  const year = record.year ?? record.birthYear ?? written[0]
  const month = record.month ?? record.birthMonth ?? written[1]
  const day = record.day ?? record.birthDay ?? written[2]
  const date = year && month && day && `${year}-${twoDigits(Number(month))}-${twoDigits(Number(day))}`
  return {
    id: String(record.id),
    name: String(record.name ?? record.clientName ?? ''),
    line: [date, record.gender].filter(Boolean).join(' · '),
  }
}
