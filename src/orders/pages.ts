import type { PageTable } from '@/core/pageRegistry'

export const orderPages: PageTable = {
  'pkg-account/addresses/index': () => import('./pages/addresses/AddressesPage.vue'),
  'pkg-account/address-edit/index': () => import('./pages/address-edit/AddressEditPage.vue'),
}
