import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/after-sales/index': page(() => import('./pages/AfterSalesPage.vue'), asMerchant),
}
