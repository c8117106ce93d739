import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { postJson, putJson } from '@/core/server/requestClient'
import type { MerchantAfterSale } from './afterSale'

export const listMerchantAfterSales = (filter: Paging & { type?: string; status?: string } = {}) =>
  listOfShop<MerchantAfterSale>('after-sales', filter)

export const processMerchantAfterSale = (
  id: string,
  action: 'approve' | 'reject' | 'complete',
  remark?: string,
) => putJson(path`/merchant-backend/after-sales/${id}/process`, { action, remark })

export const submitReturnInspection = (
  id: string,
  inspection: { requestId: string; accepted: boolean; remark: string },
) => postJson(path`/merchant-backend/after-sales/${id}/return-inspection`, inspection)
