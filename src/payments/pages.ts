import type { PageTable } from '@/core/pageRegistry'

export const paymentPages: PageTable = {
  'pkg-shop/paying/index': () => import('./pages/paying/PayingPage.vue'),
  'pkg-shop/pay-success/index': () => import('./pages/pay-success/PaySuccessPage.vue'),
  'pkg-shop/pay-fail/index': () => import('./pages/pay-fail/PayFailPage.vue'),
  'pkg-shop/pay-timeout/index': () => import('./pages/pay-timeout/PayTimeoutPage.vue'),
  'pkg-auth/apple-restored-content/index': () =>
    import('./pages/apple-restored-content/AppleRestoredContentPage.vue'),
  'pkg-auth/guest-apple-bind/index': () => import('./pages/guest-apple-bind/GuestAppleBindPage.vue'),
  'pkg-auth/guest-account-link/index': () => import('./pages/guest-account-link/GuestAccountLinkPage.vue'),
}
