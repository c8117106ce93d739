import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/operators/index': page(() => import('./pages/StaffPage.vue'), asMerchant),
}
