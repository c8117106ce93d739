import { listMerchantOrders } from '@/business/merchant/orders/orderApi'
import { getRecord } from '@/core/server/requestClient'
import { type Sent, toNumber } from '@/core/server/sent'
import type { MerchantContentStats } from './contentStats'
import { localMidnight } from './orderSample'

export async function getMerchantContentStats(): Promise<MerchantContentStats> {
  const sent = await getRecord<Sent<MerchantContentStats>>('/merchant-backend/content-stats')
  return {
    totalProducts: toNumber(sent.totalProducts),
    publishedProducts: toNumber(sent.publishedProducts),
    draftProducts: toNumber(sent.draftProducts),
    publishedArticles: toNumber(sent.publishedArticles),
    totalViews: toNumber(sent.totalViews),
    totalLikes: toNumber(sent.totalLikes),
  }
}

/** The newest hundred orders of so many days, of which today is the last. */
export const sampleOrders = (days: number) =>
  listMerchantOrders({ startDate: localMidnight(days - 1).toISOString(), pageSize: 100 })
