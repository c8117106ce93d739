import { formatMinutesText } from '@/core/format'
import { liveApi } from '@/live/service/liveApi'
import type { LiveQuality } from '@/live/service/liveRoom'
import type { LiveQuota, QualityPackage } from '@/live/service/studioRecords'

export const qualityTiers: Record<LiveQuality, { name: string; label: string; chip: string }> = {
  basic: { name: '标清', label: '标清', chip: '标清稳定' },
  hd: { name: '高清', label: '高清 720P', chip: '720P 高清' },
  uhd: { name: '超清', label: '超清 1080P', chip: '1080P 超清' },
}

/** No minutes, when they cannot be learned. */
export const fetchQuotaOrNone = (): Promise<LiveQuota> =>
  liveApi.getQuota().catch(() => ({ hdMinutes: 0, uhdMinutes: 0 }))

export const minutesLeft = (quota: LiveQuota, tier: LiveQuality): number =>
  tier === 'basic' ? 0 : quota[`${tier}Minutes`]

/** In coins, by the tier's best package; 0 without one. */
export function pricePerHour(packages: QualityPackage[], tier: LiveQuality): number {
  const prices = packages
    .filter(({ quality, minutes, priceCoin }) => quality === tier && minutes > 0 && priceCoin > 0)
    .map(({ minutes, priceCoin }) => (priceCoin * 60) / minutes)
  return prices.length ? Math.round(Math.min(...prices)) : 0
}

/** 2小时, 2小时5分, 45分钟 */
export const formatQuotaMinutes = (minutes: number): string =>
  formatMinutesText(minutes).replace(/时0分$/, '时')

/** The same, with "45 分钟". */
export const formatPackageMinutes = (minutes: number): string =>
  minutes >= 60 ? formatQuotaMinutes(minutes) : `${Math.max(minutes, 0)} 分钟`

/** 125 分钟（约可播 2.1 小时） */
export const describeMinutesLeft = (minutes: number): string =>
  `${minutes} 分钟${minutes < 60 ? '' : `（约可播 ${(minutes / 60).toFixed(1)} 小时）`}`
