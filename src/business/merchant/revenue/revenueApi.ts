import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { readPage } from '@/core/server/recordReader'
import { getRecord } from '@/core/server/requestClient'
import { type MerchantRevenueSummary, toSettlement } from './revenue'

export const getMerchantRevenue = () => getRecord<MerchantRevenueSummary>('/merchant-backend/revenue')

export const listMerchantSettlements = (filter: Paging & { status?: string } = {}) =>
  readPage(listOfShop('settlements', filter), toSettlement)
