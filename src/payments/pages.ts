import type { PageTable } from '@/core/pageRegistry'

export const paymentPages: PageTable = {
  'pkg-shop/paying/index': () => import('./pages/paying/PayingPage.vue'),
  'pkg-shop/pay-success/index': () => import('./pages/pay-success/PaySuccessPage.vue'),
  'pkg-shop/pay-fail/index': () => import('./pages/pay-fail/PayFailPage.vue'),
  'pkg-shop/pay-timeout/index': () => import('./pages/pay-timeout/PayTimeoutPage.vue'),
}
