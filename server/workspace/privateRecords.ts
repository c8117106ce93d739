import { Refusal } from '@server/base/answers'
import { isBeijingDate, toBeijingDate } from '@server/base/beijingTime'
import { readText } from '@server/base/readBody'
import { readMoney, roundPrice } from '@/core/format'

/** What a practitioner has written down for themselves. */
export interface OwnRecord {
  id: string
  userId: string
  /** Of the form that made it. */
  requestId?: string
}

/** Another person's record is refused as if it were not there. */
export function needOwn<T extends OwnRecord>(records: T[], userId: string, id: string, name: string): T {
  const record = records.find((one) => one.id === id && one.userId === userId)
  if (!record) throw new Refusal(`${name}不存在或已删除`, 404, 404)
  return record
}

export const findSent = <T extends OwnRecord>(records: T[], userId: string, requestId?: string) =>
  records.find((one) => requestId && one.requestId === requestId && one.userId === userId)

/** A form that is sent again, perhaps corrected, takes the place of what it has made before. */
export function addOnce<T extends OwnRecord>(records: T[], fields: Omit<T, 'id'> & Omit<OwnRecord, 'id'>): T {
  const known = findSent(records, fields.userId, fields.requestId)
  if (known) return Object.assign(known, fields)
  records.push({ ...fields, id: crypto.randomUUID() } as T)
  return records.at(-1)!
}

export function readYuan(value: unknown): number {
  const amount = readMoney(value)
  if (amount === undefined || amount >= 10_000_000) throw new Refusal('金额不正确')
  return roundPrice(amount)
}

/** Today when none is given. */
export function readDay(value: unknown): string {
  const day = readText(value) || toBeijingDate()
  if (!isBeijingDate(day)) throw new Refusal('日期不正确')
  return day
}
