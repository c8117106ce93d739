import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/reviews/index': page(() => import('./pages/ReviewsPage.vue'), asMerchant),
}
