import type { PageTable } from '@/core/pageRegistry'

export const shopPages: PageTable = {
  'pkg-shop/cart/sku': () => import('./pages/cart/CartPage.vue'),
  'pkg-shop/checkout/index': () => import('./pages/checkout/CheckoutPage.vue'),
}
