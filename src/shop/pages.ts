import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mall/home/index': page(() => import('./pages/mall/MallPage.vue')),
  'pkg-mall/category/index': page(() => import('./pages/category/CategoryPage.vue')),
  'pkg-mall/product/reviews': page(() => import('./pages/reviews/ReviewsPage.vue'), { query: 'id=5001' }),
  'pkg-mall/product/detail': page(() => import('./pages/product/ProductPage.vue'), { query: 'id=5001' }),
  'pkg-shop/cart/sku': page(() => import('./pages/cart/CartPage.vue')),
  'pkg-shop/checkout/index': page(() => import('./pages/checkout/CheckoutPage.vue'), {
    query: 'productId=5008&quantity=1',
  }),
}
