import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-shop/paying/index': page(() => import('./pages/paying/PayingPage.vue')),
  'pkg-shop/pay-success/index': page(() => import('./pages/pay-success/PaySuccessPage.vue')),
  'pkg-shop/pay-fail/index': page(() => import('./pages/pay-fail/PayFailPage.vue')),
  'pkg-shop/pay-timeout/index': page(() => import('./pages/pay-timeout/PayTimeoutPage.vue')),
  'pkg-auth/apple-restored-content/index': page(
    () => import('./pages/apple-restored-content/AppleRestoredContentPage.vue'),
  ),
  'pkg-auth/guest-apple-bind/index': page(() => import('./pages/guest-apple-bind/GuestAppleBindPage.vue')),
  'pkg-auth/guest-account-link/index': page(
    () => import('./pages/guest-account-link/GuestAccountLinkPage.vue'),
  ),
}
