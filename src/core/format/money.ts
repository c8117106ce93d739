/** An amount as the server sends it. */
export type Amount = number | string | null | undefined

/** 0 for what is no number, so that no page ever shows one that is not. */
export const toAmount = (value: Amount): number => {
  const amount = Number(value ?? 0)
  return Number.isFinite(amount) ? amount : 0
}

/** A price in yuan as cards show it: 12.5 and 20. */
export function roundPrice(value: Amount): number {
  const price = Math.round(Number(value ?? 0) * 100) / 100
  return Number.isFinite(price) ? price : 0
}
export { roundPrice as roundToCents }

/** 12.50, as in bills. */
export const formatYuan = (value: Amount): string => roundPrice(value).toFixed(2)

/** 1,234.5, at most two decimals. */
export const formatGroupedYuan = (value: Amount): string => roundPrice(value).toLocaleString('zh-CN')

/** 1,234.50, always two decimals. */
export const formatLedgerYuan = (value: Amount): string =>
  roundPrice(value).toLocaleString('zh-CN', { minimumFractionDigits: 2 })

/** From fen: 50 and 12.50. */
export function formatFenAsYuan(fen?: number | null): string {
  const yuan = (fen || 0) / 100
  return Number.isInteger(yuan) ? String(yuan) : yuan.toFixed(2)
}

/** The price of an app store, in its own currency. */
export function formatStorePrice(price?: number | null, currency?: string | null): string {
  if (!currency || typeof price !== 'number' || !Number.isFinite(price) || price < 0)
    return '价格以 Apple 确认页为准'
  if (currency === 'CNY') return `¥${Number.isInteger(price) ? price : price.toFixed(2)}`
  return `${currency} ${price.toFixed(2)}`
}

/** A number, or a text that reads as one; undefined for anything that may not decide about money. */
export function readMoney(value: unknown): number | undefined {
  const isGiven = typeof value === 'number' || (typeof value === 'string' && value.trim() !== '')
  const amount = Number(value)
  return isGiven && Number.isFinite(amount) && amount >= 0 ? amount : undefined
}

export const toCents = (yuan: number) => Math.round(yuan * 100)
