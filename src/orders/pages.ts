import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-account/addresses/index': page(() => import('./pages/addresses/AddressesPage.vue')),
  'pkg-account/address-edit/index': page(() => import('./pages/address-edit/AddressEditPage.vue')),
  'pkg-order/list/index': page(() => import('./pages/list/OrdersPage.vue')),
  'pkg-order/logistics/index': page(() => import('./pages/logistics/LogisticsPage.vue')),
  'pkg-order/review/index': page(() => import('./pages/review/ReviewPage.vue')),
  'pkg-order/detail/index': page(() => import('./pages/detail/OrderPage.vue')),
}
