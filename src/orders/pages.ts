import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-account/addresses/index': page(() => import('./addresses/pages/AddressesPage.vue')),
  'pkg-account/address-edit/index': page(() => import('./addresses/pages/AddressEditPage.vue'), {
    query: 'id=601',
  }),
  'pkg-order/list/index': page(() => import('./pages/list/OrdersPage.vue')),
  'pkg-order/logistics/index': page(() => import('./pages/logistics/LogisticsPage.vue'), {
    query: 'orderId=7c1d9e45-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-order/review/index': page(() => import('./pages/review/ReviewPage.vue'), {
    query: 'id=7c1d9e41-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-order/detail/index': page(() => import('./pages/detail/OrderPage.vue'), {
    query: 'id=7c1d9e45-3a52-4f18-b6c7-1e5a90d2f018',
  }),
}
