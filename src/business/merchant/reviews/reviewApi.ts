import { listOfShop, type Paging } from '@/business/merchant/office/shopApi'
import { path } from '@/core/server/path'
import { postJson } from '@/core/server/requestClient'
import type { MerchantReview } from './review'

export const listMerchantReviews = (filter: Paging & { rating?: number } = {}) =>
  listOfShop<MerchantReview>('reviews', filter)

export const replyMerchantReview = (id: string, reply: string) =>
  postJson(path`/merchant-backend/reviews/${id}/reply`, { reply })
