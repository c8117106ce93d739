import type { OfflineProduct } from '@/business/offline/offlineRecords'

export const shelfLabels = { active: '在售', sold: '已售罄', off: '已下架' }

export type ShelfState = keyof typeof shelfLabels

export const shelfTones: Partial<Record<ShelfState, string>> = { active: 'success', sold: 'danger' }

export function productShelfState({ status, stock }: OfflineProduct): ShelfState {
  if (status !== 'ACTIVE') return 'off'
  return stock <= 0 ? 'sold' : 'active'
}

export const isRunningShort = (product: OfflineProduct) =>
  productShelfState(product) === 'active' && product.stock <= 5

/** What was typed as a count of pieces: 7.8 is 7, and -3 is 0. */
export const readStock = (typed: string) => Math.max(0, Math.trunc(Number(typed)) || 0)
