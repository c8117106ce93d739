import { unknownProvince } from '@/charts/workbench/places'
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
  /** Turns the clock of a place abroad to Beijing time. */
  convertToBeijing: boolean
  group: string
  save: boolean
  /** The server's record of this chart, when there is one. */
  id: string
}

export const defaultBirth = { year: 1990, month: 1, day: 1, hour: 12, minute: 0 }

/** Stands for a place that was not chosen. */
export const defaultPlace = { province: '', city: '北京', district: '房山区' }

const numberKeys = ['year', 'month', 'day', 'hour'] as const
const textKeys = ['name', 'gender', 'province', 'city', 'district', 'group', 'id'] as const
const flagKeys = ['trueSolar', 'earlyZi', 'dst', 'convertToBeijing'] as const

/** A value that is missing or empty leaves the default; a chart without a place says `place=none`. */
export function readBaziQuery(query: Query): BaziQuery {
  const result: BaziQuery = {
    name: '',
    gender: '男',
    ...defaultBirth,
    ...(query.place === 'none' ? { province: '', city: '', district: '' } : defaultPlace),
    trueSolar: true,
    earlyZi: false,
    dst: false,
    convertToBeijing: false,
    group: '',
    save: query.save !== 'false',
    id: '',
  }
  for (const key of numberKeys) if (query[key]) result[key] = Number(query[key])
  if (query.minute !== undefined) result.minute = Number(query.minute) || 0
  for (const key of textKeys) result[key] = query[key] || result[key]
  for (const key of flagKeys) if (query[key] !== undefined) result[key] = query[key] === 'true'
  return result
}

/** What the chart is cast from. */
export const toBaziInput = (query: Omit<BaziQuery, 'group' | 'save' | 'id'>): BaziInput => ({
  name: query.name || undefined,
  gender: query.gender || '男',
  year: query.year,
  month: query.month,
  day: query.day,
  hour: query.hour,
  minute: query.minute,
  city: (query.province !== unknownProvince && (query.city || query.province)) || undefined,
  useTrueSolarTime: query.trueSolar,
  useDaylightSaving: query.dst,
  earlyZi: query.earlyZi,
  convertToBeijing: query.convertToBeijing,
})

const placeAndOptionKeys = ['province', 'city', 'district', 'trueSolar', 'earlyZi', 'dst'] as const

/** The address of the result page for what the form holds. */
export function buildBaziResultPath(query: BaziQuery): string {
  const pairs = [
    `name=${encodeURIComponent(query.name || '未知')}`,
    `gender=${query.gender}`,
    ...(['year', 'month', 'day', 'hour', 'minute'] as const).map((key) => `${key}=${query[key]}`),
    ...placeAndOptionKeys.map((key) => `${key}=${encodeURIComponent(query[key])}`),
    `group=${encodeURIComponent(query.group)}`,
    `save=${query.save}`,
    ...(query.convertToBeijing ? ['convertToBeijing=true'] : []),
  ]
  return `/paipan/bazi/result?${pairs.join('&')}`
}
