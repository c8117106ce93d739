import { daysAgo, keepShared } from '@server/base/records'

interface ShopNotice {
  id: string
  /** None for what all shops are told. */
  shopId?: string
  type: 'system' | 'important' | 'activity' | 'warning'
  category?: string
  title: string
  content: string
  createdAt: string
}

export const shopNotices = keepShared<ShopNotice>()

/** Writes to a shop's message centre. */
export function tellShop(shopId: string, notice: Omit<ShopNotice, 'id' | 'shopId' | 'createdAt'>): void {
  shopNotices.records.push({ ...notice, id: crypto.randomUUID(), shopId, createdAt: daysAgo(0) })
}
