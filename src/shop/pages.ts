import { type PageTable, page } from '@/core/navigation/pageTable'

export const pages: PageTable = {
  'pkg-mall/home/index': page(() => import('./pages/mall/MallPage.vue')),
  'pkg-mall/category/index': page(() => import('./pages/category/CategoryPage.vue')),
  'pkg-mall/product/reviews': page(() => import('./pages/reviews/ReviewsPage.vue'), { query: 'id=5001' }),
  'pkg-mall/product/detail': page(() => import('./pages/product/ProductPage.vue'), { query: 'id=5001' }),
  'pkg-shop/store/index': page(() => import('./pages/store/StorePage.vue'), {
    query: 'id=0b6f3d52-8c1e-4a57-9d34-5e2a7c90b130&shopName=听松茶舍',
  }),
  'pkg-shop/flash-sale/index': page(() => import('./pages/flash-sale/FlashSalePage.vue')),
  'pkg-shop/group-buy/index': page(() => import('./pages/group-buy/GroupBuysPage.vue')),
  'pkg-shop/group-buy/detail': page(() => import('./pages/group-buy/GroupBuyPage.vue'), { query: 'id=1301' }),
  'pkg-shop/group-buy/success': page(() => import('./pages/group-buy/GroupSuccessPage.vue'), {
    query: 'id=1303',
  }),
  'pkg-shop/group-buy/fail': page(() => import('./pages/group-buy/GroupFailurePage.vue'), {
    query: 'id=1304',
  }),
  'pkg-shop/coupons/index': page(() => import('./pages/coupons/CouponsPage.vue')),
  'pkg-shop/coupon-detail/index': page(() => import('./pages/coupons/CouponPage.vue'), { query: 'id=701' }),
  'pkg-shop/exchange/index': page(() => import('./pages/exchange/ExchangePage.vue'), {
    query: 'orderId=7c1d9e45-3a52-4f18-b6c7-1e5a90d2f018',
  }),
  'pkg-shop/cart/sku': page(() => import('./pages/cart/CartPage.vue')),
  'pkg-shop/checkout/index': page(() => import('./pages/checkout/CheckoutPage.vue'), {
    query: 'productId=5008&quantity=1',
  }),
}
