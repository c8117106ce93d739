import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/inventory/index': page(() => import('./pages/inventory/InventoryPage.vue'), asMerchant),
}
