import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { getJson } from '@/core/server/requestClient'
import type { MerchantRevenueSummary, MerchantSettlement } from './revenue'

export const getMerchantRevenue = () => getJson<MerchantRevenueSummary>('/merchant-backend/revenue')

export const listMerchantSettlements = (filter: Paging & { status?: string } = {}) =>
  listOfShop<MerchantSettlement>('settlements', filter)
