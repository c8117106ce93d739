import { type PillarKey, pillarKeys } from '@/charts/calendar/pillars'
import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  createGroupStore,
} from '@/charts/records/chartHistoryStore'
import type { BaziChart } from './baziChart'
import { type BaziQuery, buildBaziResultPath } from './baziQuery'

type Birth = Pick<BaziQuery, 'name' | 'gender' | 'year' | 'month' | 'day' | 'hour' | 'minute'>
type PlaceAndOptions = Pick<
  BaziQuery,
  'province' | 'city' | 'district' | 'trueSolar' | 'earlyZi' | 'dst' | 'convertToBeijing'
>
type PillarCharacter = `${PillarKey}${'Gan' | 'Zhi'}`

/** Records of older versions know of place and options no more than the city. */
export interface BaziCast extends Birth, Partial<PlaceAndOptions> {
  pillars?: Record<PillarCharacter, string>
  /** The server's record of this chart. */
  serverId?: string
}

export type BaziHistoryRecord = BaziCast & ChartHistoryRecord

const birthKeys = ['name', 'gender', 'year', 'month', 'day', 'hour', 'minute'] as const
const isSameBirth = (a: Birth, b: Birth) => birthKeys.every((key) => a[key] === b[key])

export const baziHistoryStore = createChartHistoryStore<BaziCast>('vexo:bazi-history', {
  sameAs: isSameBirth,
})
export const baziGroupStore = createGroupStore('vexo:bazi-groups', ['全部', '家人', '朋友', '客户'])

export const findSameBirth = (query: Birth): BaziHistoryRecord | undefined =>
  baziHistoryStore.load().find((record) => isSameBirth(record, { ...query, name: query.name || '未命名' }))

/**
 * Keeps a chart. It takes the place of an older one of the same birth, with its pin and its group. False when there was
 * no room.
 */
export function keepBaziChart(chart: BaziChart, query: BaziQuery, serverId: string): boolean {
  const { year, month, day, hour, minute, gender, province, city, district } = query
  const { trueSolar, earlyZi, dst, convertToBeijing } = query
  const pillars = toPillarCharacters(chart)
  const older = findSameBirth(query)
  // An older version did not note how it cast this chart: what has been cast now may be another one.
  const isUnsure = query.reopened && older?.trueSolar === undefined
  if (isUnsure && older?.pillars && pillarKeys.some((key) => !hasPillar(older, chart, key))) return true

  const group = query.group && query.group !== '全部' ? query.group : older?.group
  const { id } = baziHistoryStore.save({
    name: query.name || '未命名',
    ...{ gender, year, month, day, hour, minute, province, district },
    ...(city && { city }),
    ...{ trueSolar, earlyZi, dst, convertToBeijing, pillars },
    ...(serverId && { serverId }),
    ...(older?.pinned && { pinned: true }),
    ...(group && { group }),
  })
  return baziHistoryStore.isKept(id)
}

const toPillarCharacters = ({ siZhu }: BaziChart) =>
  Object.fromEntries(
    pillarKeys.flatMap((key) => [
      [`${key}Gan`, siZhu[key].gan],
      [`${key}Zhi`, siZhu[key].zhi],
    ]),
  ) as Record<PillarCharacter, string>

const hasPillar = ({ pillars }: BaziCast, { siZhu }: BaziChart, key: PillarKey) =>
  pillars?.[`${key}Gan`] === siZhu[key].gan && pillars[`${key}Zhi`] === siZhu[key].zhi

/** Shows a kept chart as it was cast. */
export function buildRecordPath({ serverId, group, ...record }: BaziHistoryRecord): string {
  const city = record.city ?? (record.trueSolar === undefined ? undefined : '')
  return buildBaziResultPath({ ...record, city, id: serverId, reopened: true })
}
