import { nameBirthTown } from '@/charts/workbench/places'
import type { Query } from '@/platform/pageStack/address'
import type { BaziInput } from './baziApi'

/** What the result page is opened with: a birth, how its clock is read, and what becomes of the chart. */
export interface BaziQuery {
  name: string
  gender: string
  year: number
  month: number
  day: number
  hour: number
  minute: number
  province: string
  city: string
  district: string
  trueSolar: boolean
  earlyZi: boolean
  dst: boolean
  /** Empty or "全部" for none. */
  group: string
  save: boolean
  /** The server's record of this chart, when there is one. */
  id: string
  /** Turns the clock of a place abroad to Beijing time. */
  convertToBeijing: boolean
  /** The hour was not known, and another stands in its place. */
  hourAssumed: boolean
  /** From the history. */
  reopened: boolean
}

/** How the clock of a birth is read. */
export const timeOptions = { trueSolar: '真太阳时', earlyZi: '早晚子时', dst: '夏令时' }

export const defaultBirth = { year: 1990, month: 1, day: 1, hour: 12, minute: 0 }

const numberKeys = ['year', 'month', 'day', 'hour'] as const
const textKeys = ['name', 'gender', 'province', 'city', 'district', 'group', 'id'] as const
const flagKeys = ['trueSolar', 'earlyZi', 'dst', 'convertToBeijing', 'hourAssumed', 'reopened'] as const

/** A value that is missing or empty leaves the default. No place stands in for one that was not chosen. */
export function readBaziQuery(query: Query): BaziQuery {
  const result: BaziQuery = {
    name: '',
    gender: '男',
    ...defaultBirth,
    ...{ province: '', city: '', district: '' },
    trueSolar: true,
    earlyZi: false,
    dst: false,
    group: '',
    save: query.save !== 'false',
    id: '',
    convertToBeijing: false,
    hourAssumed: false,
    reopened: false,
  }
  for (const key of numberKeys) if (query[key]) result[key] = Number(query[key])
  if (query.minute !== undefined) result.minute = Number(query.minute) || 0
  for (const key of textKeys) result[key] = query[key] || result[key]
  for (const key of flagKeys) if (query[key] !== undefined) result[key] = query[key] === 'true'
  return result
}

const addressKeys = [
  ...(['name', 'gender', 'year', 'month', 'day', 'hour', 'minute', 'province', 'city', 'district'] as const),
  ...([
    'trueSolar',
    'earlyZi',
    'dst',
    'group',
    'save',
    'id',
    'convertToBeijing',
    'hourAssumed',
    'reopened',
  ] as const),
]
const rareKeys = ['id', 'convertToBeijing', 'hourAssumed', 'reopened']

/** The address of the result page. What is undefined is left out. */
export function buildBaziResultPath(query: Partial<BaziQuery>): string {
  const pairs = addressKeys
    .filter((key) => query[key] !== undefined && (query[key] || !rareKeys.includes(key)))
    .map((key) => `${key}=${key === 'gender' ? query.gender : encodeURIComponent(query[key]!)}`)
  return `/paipan/bazi/result?${pairs.join('&')}`
}

/** What the chart is cast from. */
export const toBaziInput = (query: BaziQuery): BaziInput => ({
  name: query.name || undefined,
  gender: query.gender || '男',
  year: query.year,
  month: query.month,
  day: query.day,
  hour: query.hour,
  minute: query.minute,
  city: nameBirthTown(query),
  useTrueSolarTime: query.trueSolar,
  useDaylightSaving: query.dst,
  earlyZi: query.earlyZi,
  convertToBeijing: query.convertToBeijing,
})

/** Whether the server would cast the same chart for both, whatever they are called. */
export function isSameChart(a: BaziQuery, b: BaziQuery): boolean {
  const [first, second] = [a, b].map((query) => JSON.stringify(toBaziInput({ ...query, name: '' })))
  return first === second
}
