import type { PageTable } from '@/core/pageRegistry'

export const orderPages: PageTable = {
  'pkg-account/addresses/index': () => import('./pages/addresses/AddressesPage.vue'),
  'pkg-account/address-edit/index': () => import('./pages/address-edit/AddressEditPage.vue'),
  'pkg-order/list/index': () => import('./pages/list/OrdersPage.vue'),
  'pkg-order/logistics/index': () => import('./pages/logistics/LogisticsPage.vue'),
  'pkg-order/review/index': () => import('./pages/review/ReviewPage.vue'),
  'pkg-order/detail/index': () => import('./pages/detail/OrderPage.vue'),
}
