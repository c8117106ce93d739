import { twoDigits } from '@/core/format'

/** A record as it lies on the device: an older version, or another tab, may have written anything. */
export type Fields = Record<string, unknown>

/** `params` is what the chart was cast from; of a flat record that is the record itself. */
export type RecordRule = (params: Fields, record: Fields) => string

export const toText = (value: unknown): string => String(value ?? '')

export const firstText = (...values: unknown[]): string => values.map(toText).find(Boolean) ?? ''

export const joinTexts = (separator: string, ...values: unknown[]): string =>
  values.map(toText).filter(Boolean).join(separator)

/** "1990-03-07 08时" */
export function formatBirthText(params: Fields): string {
  const [year, month, day] = [params.year ?? params.y, params.month ?? params.m, params.day ?? params.d].map(
    Number,
  )
  if (!year || !month || !day) return firstText(params.birth, params.dateText)
  const date = `${year}-${twoDigits(month)}-${twoDigits(day)}`
  return params.hour == null ? date : `${date} ${twoDigits(Number(params.hour))}时`
}

export const preferStoredSummary =
  (rule: (params: Fields) => string): RecordRule =>
  (params, record) =>
    toText(record.summary) || rule(params)
