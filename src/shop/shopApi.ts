import { orderApi } from '@/orders/orderApi'
import { wechatPayApi } from '@/payments/payingApi'
import { cartApi } from '@/shop/cart/cartApi'
import { checkoutApi } from '@/shop/checkout/checkoutApi'
import { couponCentreApi } from '@/shop/coupons/couponCentreApi'
import { exchangeApi } from '@/shop/exchange/exchangeApi'
import { productApi } from '@/shop/products/productApi'
import { promotionApi } from '@/shop/promotions/promotionApi'

/** All that the mall asks of the server. Each subject keeps its own calls; this only puts them together. */
export const shopApi = {
  ...productApi,
  ...promotionApi,
  ...cartApi,
  ...checkoutApi,
  ...couponCentreApi,
  ...exchangeApi,
  ...wechatPayApi,
  getOrderPayState: orderApi.getOrderPayState,
  getOrderSummary: orderApi.getOrderSummary,
}
