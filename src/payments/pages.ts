import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-shop/paying/index': page(() => import('./pages/paying/PayingPage.vue'), {
    query: 'orderId=7c1d9e46-3a52-4f18-b6c7-1e5a90d2f018&method=alipay',
  }),
  'pkg-shop/pay-success/index': page(() => import('./pages/pay-success/PaySuccessPage.vue'), {
    query: 'orderId=7c1d9e45-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-shop/pay-fail/index': page(() => import('./pages/pay-fail/PayFailPage.vue'), {
    query: 'orderId=7c1d9e46-3a52-4f18-b6c7-1e5a90d2f018',
    leadsTo: 'pkg-shop/pay-timeout/index',
  }),
  'pkg-shop/pay-timeout/index': page(() => import('./pages/pay-timeout/PayTimeoutPage.vue'), {
    query: 'orderId=7c1d9e46-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-auth/apple-restored-content/index': page(
    () => import('./pages/apple-restored-content/AppleRestoredContentPage.vue'),
    { visitor: 'guest', platform: 'ios' },
  ),
  'pkg-auth/guest-apple-bind/index': page(() => import('./pages/guest-apple-bind/GuestAppleBindPage.vue'), {
    visitor: 'guest',
    platform: 'ios',
  }),
  'pkg-auth/guest-account-link/index': page(
    () => import('./pages/guest-account-link/GuestAccountLinkPage.vue'),
    { platform: 'ios' },
  ),
}
