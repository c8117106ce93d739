import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-merchant/products/index': page(() => import('./pages/list/ProductsPage.vue'), {
    visitor: '13800000003',
  }),
  'pkg-merchant/product-edit/index': page(() => import('./pages/editor/ProductEditorPage.vue'), {
    visitor: '13800000003',
    query: 'id=5001',
  }),
}
