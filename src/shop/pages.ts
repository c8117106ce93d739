import type { PageTable } from '@/core/pageRegistry'

export const shopPages: PageTable = {
  'pkg-mall/home/index': () => import('./pages/mall/MallPage.vue'),
  'pkg-mall/product/reviews': () => import('./pages/reviews/ReviewsPage.vue'),
  'pkg-mall/product/detail': () => import('./pages/product/ProductPage.vue'),
  'pkg-shop/cart/sku': () => import('./pages/cart/CartPage.vue'),
  'pkg-shop/checkout/index': () => import('./pages/checkout/CheckoutPage.vue'),
}
