import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { postJson } from '@/core/server/requestClient'
import type { MerchantViolation } from './violation'

export const listMerchantViolations = (paging: Paging = {}) =>
  listOfShop<MerchantViolation>('violations', paging)

export const appealViolation = (id: string, appeal: string) =>
  postJson(path`/merchant-backend/violations/${id}/appeal`, { appeal })
