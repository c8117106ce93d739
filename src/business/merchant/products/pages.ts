import { asMerchant } from '@/business/merchant/office/examples'
import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/products/index': page(() => import('./pages/list/ProductsPage.vue'), asMerchant),
  'pkg-merchant/product-edit/index': page(() => import('./pages/editor/ProductEditorPage.vue'), {
    ...asMerchant,
    query: 'id=5001',
  }),
}
