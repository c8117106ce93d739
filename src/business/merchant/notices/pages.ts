import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/notices/index': page(() => import('./pages/NoticesPage.vue'), asMerchant),
}
