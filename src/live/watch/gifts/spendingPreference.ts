import { readCount } from '@/core/format'

/** In coins. */
export interface GiftLimits {
  singleLimitCoin: number
  dailyLimitCoin: number
}

export interface GiftSpendingPreference extends GiftLimits {
  /** May give at all. */
  eligible: boolean
  ineligibleReason?: string
  /** Has set the limits. */
  configured: boolean
  spentTodayCoin: number
}

const ineligibilities: Partial<Record<string, string>> = {
  MINOR_NOT_ALLOWED: '未成年人禁止直播打赏。',
  AGE_REQUIRED: '请先补全年龄信息并完成核验。',
}

export const describeIneligibility = (reason = '') =>
  ineligibilities[reason] ?? '请先完成实名认证与年龄核验。'

/** Undefined when what was typed makes no limits. */
export function readLimits(single: string, daily: string): GiftLimits | undefined {
  const singleLimitCoin = readCount(single, 1)
  const dailyLimitCoin = readCount(daily, singleLimitCoin)
  return singleLimitCoin && dailyLimitCoin ? { singleLimitCoin, dailyLimitCoin } : undefined
}
