import { type Amount, formatYuan } from '@/core/format'

/** ¥12.50 */
export const formatMoney = (amount: Amount): string => `¥${formatYuan(amount)}`

/** 2025-03-07 14:05, in the server's zone, which is Beijing's; empty for none. */
export const formatShopTime = (time?: string | null): string => (time ?? '').replace('T', ' ').slice(0, 16)
