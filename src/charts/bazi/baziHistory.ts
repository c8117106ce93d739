import {
  type ChartHistoryRecord,
  createChartHistoryStore,
  createGroupStore,
} from '@/charts/records/chartHistoryStore'
import type { PillarKey } from './baziChart'
import type { BaziQuery } from './baziQuery'

type PillarCharacter = `${PillarKey}${'Gan' | 'Zhi'}`

/** Records of older versions lack the place and the options. */
export interface BaziCast
  extends Pick<BaziQuery, 'name' | 'gender' | 'year' | 'month' | 'day' | 'hour' | 'minute'>,
    Partial<
      Pick<BaziQuery, 'province' | 'city' | 'district' | 'trueSolar' | 'earlyZi' | 'dst' | 'convertToBeijing'>
    > {
  pillars?: Record<PillarCharacter, string>
  /** The server's record of this chart. */
  serverId?: string
}

export type BaziHistoryRecord = BaziCast & ChartHistoryRecord

export const isSameBirth = (a: BaziCast, b: BaziCast) =>
  (['name', 'gender', 'year', 'month', 'day', 'hour', 'minute'] as const).every((key) => a[key] === b[key])

export const baziHistoryStore = createChartHistoryStore<BaziCast>('vexo:bazi-history', {
  sameAs: isSameBirth,
})
export const baziGroupStore = createGroupStore('vexo:bazi-groups', ['全部', '家人', '朋友', '客户'])
