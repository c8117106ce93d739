import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/profile/index': page(() => import('./pages/ProfilePage.vue'), asMerchant),
  'pkg-merchant/shop-preview/index': page(() => import('./pages/ShopPreviewPage.vue'), asMerchant),
}
