import type { OfflineProduct } from '@/business/offline/offlineRecords'
import { readCount } from '@/core/format'

export const shelfLabels = { active: '在售', sold: '已售罄', off: '已下架' }

export type ShelfState = keyof typeof shelfLabels

export const shelfTones: Partial<Record<ShelfState, string>> = { active: 'success', sold: 'danger' }

export function productShelfState({ status, stock }: OfflineProduct): ShelfState {
  if (status !== 'ACTIVE') return 'off'
  return stock <= 0 ? 'sold' : 'active'
}

export const isRunningShort = (product: OfflineProduct) =>
  productShelfState(product) === 'active' && product.stock <= 5

/** Undefined for what is no count of pieces; an empty field is none. */
export const readStock = (typed: string) => readCount(typed.trim() || '0')

export const badStock = '请填写整数'
