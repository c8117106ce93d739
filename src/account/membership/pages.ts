import { type PageTable, page } from '@/core/navigation/pageTable'

const member = { visitor: '13800000005' }

export const pages: PageTable = {
  'pkg-profile/vip/index': page(() => import('./pages/centre/MembershipPage.vue')),
  'pkg-profile/vip/records/index': page(() => import('./pages/RecordsPage.vue'), member),
  'pkg-profile/renew/index': page(() => import('./pages/RenewPage.vue'), {
    leadsTo: 'pkg-profile/vip/index',
  }),
  'pkg-mine/memberships/index': page(() => import('./pages/EntitlementsPage.vue'), member),
  'pkg-settings/payment-methods/index': page(() => import('./pages/PaymentMethodsPage.vue')),
}
