import { isDeepStrictEqual } from 'node:util'
import { Refusal } from '@server/base/answers'
import { practitionerId } from '@server/base/people'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { onRightsMoved } from '@server/base/rights'
import { toReference } from '@server/payments/apple/buyers'
import type { Parameters } from './engines/parameters'

export interface ChartRecord {
  id: string
  /** Undefined for a visitor's chart. */
  userId?: string
  tool: string
  body: Parameters
  /** Of a birth that was not cast when it came, only once it has been asked for. */
  chart?: unknown
  createdAt: string
}

const firstBirth = {
  name: '林清和',
  gender: '女',
  year: 1990,
  month: 1,
  day: 1,
  hour: 12,
  city: '苏州市',
  useTrueSolarTime: true,
}

const practitionersBirths = [
  { name: '沈砚秋', gender: '男', year: 1984, month: 9, day: 23, hour: 6, minute: 40, city: '绍兴市' },
  { name: '顾望舒', gender: '男', year: 1992, month: 8, day: 16, hour: 10, minute: 30, city: '苏州市' },
]

export const charts = keep((): ChartRecord[] => [
  { id: '1', tool: 'bazi', body: firstBirth, createdAt: daysAgo(3) },
  ...practitionersBirths.map((body, i) => ({
    id: `practice-${i + 1}`,
    userId: practitionerId,
    tool: 'bazi',
    body,
    createdAt: daysAgo(20 + i),
  })),
])

export type ChartRequest = Pick<ChartRecord, 'tool' | 'body'>

/** Everybody's records of this request, whatever the order of its fields, its unset ones, and those `apartFrom`. */
export function findSameCharts({ tool, body }: ChartRequest, apartFrom: string[] = []): ChartRecord[] {
  const isGiven = ([key, value]: [string, unknown]) =>
    value !== false && value !== '' && !apartFrom.includes(key)
  const readGiven = (fields: Parameters) => Object.fromEntries(Object.entries(fields).filter(isGiven))
  const given = readGiven(body)
  return charts.records.filter((one) => one.tool === tool && isDeepStrictEqual(readGiven(one.body), given))
}

/** One's own chart or a visitor's. A test purchase is made by a shadow of the account, for the account's charts. */
export function needChartRecord(id: unknown, userId = ''): ChartRecord {
  const record = charts.records.find((chart) => chart.id === id)
  if (!record || (record.userId && toReference(record.userId) !== toReference(userId)))
    throw new Refusal('排盘记录不存在', 404, 404)
  return record
}

export async function needChart(id: unknown, userId?: string): Promise<ChartRecord> {
  const record = needChartRecord(id, userId)
  record.chart ??= (await import('./casting')).castBazi(record.body)
  return record
}

onRightsMoved((fromId, toId) => {
  for (const record of charts.records) if (record.userId === fromId) record.userId = toId
})

addPersonalData('profile', 'charts', ownRecords(charts))
