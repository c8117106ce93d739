import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/violations/index': page(() => import('./pages/ViolationsPage.vue'), asMerchant),
}
