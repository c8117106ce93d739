import { isFeatureEnabled } from '@/core/config/clientConfig'
import type { PagedResult } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import {
  deleteJson,
  getJson,
  getJsonPage,
  getJsonSilent,
  postJson,
  putJson,
} from '@/core/server/requestClient'
import { getStoredReferrer } from '@/core/session/referral'
import { getPlatform } from '@/platform/system'
import { type CartItem, type RawCartLine, toCartItem } from './cart'
import {
  type Address,
  type CheckoutData,
  type CheckoutLine,
  type CheckoutQuery,
  type CheckoutQuote,
  checkoutInvoiceOptions,
  checkoutPayMethods,
  type ExchangeContext,
  exchangeReasons,
  type RawAddress,
  sumLines,
  toAddress,
  toCartLines,
  toCheckoutQuote,
  toProductLine,
  toQuantity,
} from './checkout'
import { couponApi } from './couponApi'
import {
  type CentreCoupon,
  type CouponDetail,
  type CouponTemplate,
  couponTabs,
  listHeldTemplates,
  listUsableCoupons,
  toCoupon,
  toCouponDetail,
  toCouponTerms,
} from './coupons'
import { type RawFlashSale, toFlashSaleBoard, toFlashSaleZone } from './flashSales'
import {
  type RawGroupBuy,
  type RawGroupResult,
  type RawParticipation,
  toGroupBuy,
  toGroupBuyDetail,
  toGroupBuyFailure,
  toGroupBuySuccess,
  toGroupBuyZoneItem,
  toMyGroupBuy,
  toOpenGroups,
} from './groupBuys'
import { mallBanners, mallQuickEntries, productSortOptions, reviewSortOptions } from './mallTables'
import {
  type CreatedOrder,
  type OrderPayState,
  type OrderSummary,
  type RawOrder,
  toCreatedOrder,
  toOrderPayState,
  toOrderSummary,
} from './orders'
import { findProductSource } from './productSource'
import {
  type Product,
  type RawProduct,
  type ReviewsAnswer,
  summarizeReviews,
  toMallProduct,
  toProduct,
  toProductCard,
  toReview,
  toSkus,
  toStoreProduct,
} from './products'
import { type Amount, toAmount } from './values'

export interface MallFilter {
  page?: number
  pageSize?: number
  category?: string
  keyword?: string
  priceMin?: number
  priceMax?: number
  sort?: string
}

export interface OrderInput {
  /** "PRODUCT" when absent. */
  type?: string
  targetId: string
  skuId?: string
  quantity?: Amount
  couponId?: string
  addressId?: string
  /** The same key never makes a second order. */
  clientRequestId?: string
  sourceContentType?: string
  sourceContentId?: string
}

/** On iOS only goods that are sent to somebody may be paid outside the App Store. */
export const isIosDigitalOrderBlocked = (platform: string, orderType: string, hasShippingAddress: boolean) =>
  platform === 'ios' && !(orderType === 'PRODUCT' && hasShippingAddress)

const findActiveFlashSale = async () =>
  (await getJson<RawFlashSale[] | null>('/marketing/flash-sales/active'))?.[0]

const fetchActiveGroupBuys = async () =>
  listIn<RawGroupBuy>(await getJson('/marketing/group-buys/active'), 'items')

const fetchGroupResult = (activityId: string) =>
  getJson<RawGroupResult>(path`/marketing/group-buys/${activityId}/my-result`)

const fetchProduct = (productId: string) => getJson<RawProduct>(path`/shop/products/${productId}`)

const fetchOrder = (orderId: string) => getJson<RawOrder>(path`/shop/orders/${orderId}`)

const fetchAddresses = async (): Promise<RawAddress[]> =>
  listIn<RawAddress>(await getJson('/shop/addresses'), 'items')

const toCart = (answer: unknown) => ({ items: listIn<RawCartLine>(answer, 'items').map(toCartItem) })

const toBody = (input: OrderInput) => ({
  targetId: input.targetId,
  skuId: input.skuId || undefined,
  couponId: input.couponId || undefined,
  addressId: input.addressId || undefined,
  tempReferrerId: getStoredReferrer(),
})

export const shopApi = {
  // ---------- Products and the mall ----------

  async getProduct(productId: string): Promise<Product> {
    const reviews = getJson<ReviewsAnswer>(
      path`/shop/products/${productId}/reviews` + '?page=1&pageSize=2',
    ).catch(() => undefined)
    return toProduct(await fetchProduct(productId), await reviews)
  },

  async getStore(storeId: string, page = 1, pageSize = 20) {
    const answer = await getJsonPage<RawProduct>(
      path`/shop/store/${storeId}?page=${page}&pageSize=${pageSize}`,
    )
    return { products: answer.items.map(toStoreProduct), total: answer.total }
  },

  async getMallHome() {
    const answer = await getJson('/shop/products?pageSize=30')
    return {
      quickEntries: mallQuickEntries.map((entry) => ({ ...entry })),
      banners: mallBanners,
      lives: [],
      categories: [{ id: 'all', name: '全部', icon: 'layout-grid' }],
      products: listIn<RawProduct>(answer, 'products', 'items').map(toProductCard),
      seckillItems: [],
      groupItems: [],
    }
  },

  /** The entries with what is going on behind them. */
  async getMallQuickEntries() {
    const [coupons, hasSeckill, hasGroup] = await Promise.all([
      couponApi.getAvailable().then(
        ({ length }) => length,
        () => 0,
      ),
      shopApi.getFlashSale().then(
        ({ products }) => products.length > 0,
        () => false,
      ),
      shopApi.getActiveGroupBuys().then(
        ({ length }) => length > 0,
        () => false,
      ),
    ])
    const isOn: Partial<Record<string, boolean>> = { seckill: hasSeckill, group: hasGroup }
    return mallQuickEntries.map((entry) => ({
      ...entry,
      ...(entry.id === 'coupons' && coupons > 0 && { badge: coupons }),
      ...(isOn[entry.id] && { state: '进行中' }),
    }))
  },

  async getMallCategoryTabs() {
    const answer = await getJson('/shop/products/category-tabs')
    const tabs = listIn<{ name: string; count: number }>(answer).map(({ name = '', count = 0 }) => ({
      id: name,
      name,
      count,
    }))
    const all = { id: 'all', name: '全部', count: tabs.reduce((sum, { count }) => sum + count, 0) }
    return { tabs: [all, ...tabs], sortOptions: productSortOptions }
  },

  async getMallProducts(filter: MallFilter = {}) {
    const { page = 1, pageSize = 20, category, keyword, priceMin, priceMax, sort } = filter
    const fields = {
      page,
      pageSize,
      categoryLevel1: category === 'all' ? '' : category,
      keyword,
      priceMin,
      priceMax,
      sort: sort === 'default' ? '' : sort,
    }
    const query = Object.entries(fields)
      .filter(([, value]) => (value ?? '') !== '')
      .map(([name, value]) => path`${name}=${value!}`)
    const answer: PagedResult<RawProduct> = await getJsonPage(`/shop/products?${query.join('&')}`)
    return { items: answer.items.map(toMallProduct), total: answer.total }
  },

  async getMallReviews(productId: string, page = 1, sort = 'default', pageSize = 20) {
    const answer = await getJson<ReviewsAnswer>(
      path`/shop/products/${productId}/reviews?page=${page}&pageSize=${pageSize}` +
        (sort === 'default' ? '' : path`&sort=${sort}`),
    )
    const summary = summarizeReviews(answer)
    return {
      tags: [{ id: 'all', label: '全部', count: summary.total }],
      sortOptions: reviewSortOptions,
      reviews: (answer.reviews ?? []).map(toReview),
      summary,
      total: summary.total,
    }
  },

  // ---------- Promotions ----------

  getFlashSale: async () => toFlashSaleZone(await findActiveFlashSale()),
  getFlashSaleFull: async () => toFlashSaleBoard(await findActiveFlashSale()),
  getActiveGroupBuys: async () => (await fetchActiveGroupBuys()).map(toGroupBuyZoneItem),

  async getGroupBuyList() {
    const mine = getJsonSilent('/marketing/group-buys/my').catch(() => [])
    const list = (await fetchActiveGroupBuys()).map(toGroupBuy)
    return { list, myList: listIn<RawParticipation>(await mine, 'items').map(toMyGroupBuy) }
  },

  async getGroupBuyDetail(activityId: string) {
    const answer = await getJson<RawGroupBuy>(path`/marketing/group-buys/${activityId}/detail`)
    return { detail: toGroupBuyDetail(answer), activeGroups: toOpenGroups(answer) }
  },

  async joinGroupBuy(activityId: string, groupId?: string) {
    const address = path`/marketing/group-buys/${activityId}/join`
    const answer = await postJson<{ orderId: string; amount: Amount; groupId: string }>(
      address,
      groupId ? { groupId } : {},
    )
    return { orderId: answer.orderId, amount: toAmount(answer.amount), groupId: answer.groupId }
  },

  async getGroupBuySuccess(activityId: string) {
    const answer = await fetchGroupResult(activityId)
    if (answer.status === 'WAITING') throw new Error('拼团尚未成功，请返回拼团订单查看进度')
    if (answer.status !== 'SUCCESS') throw new Error('拼团未成功，请返回订单查看退款进度')
    return toGroupBuySuccess(answer)
  },

  async getGroupBuyFail(activityId: string) {
    const answer = await fetchGroupResult(activityId)
    if (answer.status !== 'REFUNDED') throw new Error('拼团尚未失败，请返回拼团订单查看当前状态')
    return toGroupBuyFailure(answer)
  },

  // ---------- Cart and favourites ----------

  addToCart: async (productId: string, quantity = 1, skuId?: string) =>
    toCart(await postJson('/shop/cart', { productId, skuId, quantity })),

  updateCartItem: async (lineId: string, quantity: number) =>
    toCart(await putJson(path`/shop/cart/${lineId}`, { quantity })),

  removeCartItem: async (lineId: string) => toCart(await deleteJson(path`/shop/cart/${lineId}`)),

  clearCart: async () => void (await deleteJson('/shop/cart')),

  async getSkuCart(quiet = false): Promise<CartItem[]> {
    return toCart(await (quiet ? getJsonSilent : getJson)('/shop/cart')).items
  },

  getCart: async (quiet = false) => ({ items: await shopApi.getSkuCart(quiet) }),

  async isProductFavorited(productId: string): Promise<boolean> {
    const answer = await getJsonSilent('/interaction/collect?pageSize=200').catch(() => [])
    return listIn<{ targetType: string; targetId: string }>(answer, 'items').some(
      ({ targetType, targetId }) => targetType === 'PRODUCT' && targetId === productId,
    )
  },

  /** Resolves whether the product is a favourite now. */
  async toggleProductFavorite(productId: string): Promise<boolean> {
    const answer = await postJson('/interaction/collect', { targetType: 'PRODUCT', targetId: productId })
    return Boolean(Object(answer).collected)
  },

  // ---------- Checkout and orders ----------

  async getCheckout(query: CheckoutQuery): Promise<CheckoutData> {
    let items: CheckoutLine[] = []
    if (query.productId) items = [toProductLine(await fetchProduct(query.productId), query)]
    else if (query.itemIds?.length) items = toCartLines(await shopApi.getSkuCart(), query.itemIds)
    const addresses = (await fetchAddresses().catch(() => [])).map(toAddress)
    const coupons = await couponApi.fetchMyCoupons().catch(() => [])
    return {
      items,
      addresses,
      coupons: listUsableCoupons(coupons, sumLines(items), sumLines(items.slice(0, 1))),
      payMethods: checkoutPayMethods,
      invoiceOptions: checkoutInvoiceOptions,
    }
  },

  async createOrder(input: OrderInput): Promise<CreatedOrder> {
    const type = (input.type ?? 'PRODUCT').toUpperCase()
    if (isIosDigitalOrderBlocked(getPlatform(), type, Boolean(input.addressId)))
      throw new Error('iOS 数字权益暂未开放购买')
    if (type === 'MEMBER' && !isFeatureEnabled('member_purchase', true))
      throw new Error('会员购买正在维护，已有会员权益不受影响，请稍后重试')
    if (type !== 'MEMBER' && !isFeatureEnabled('shop_checkout', true))
      throw new Error('商城结算正在维护，购物车内容不会丢失，请稍后重试')

    const { sourceContentType, sourceContentId } = input
    const remembered = findProductSource(input.targetId)
    const source =
      sourceContentType && sourceContentId ? { type: sourceContentType, id: sourceContentId } : remembered
    const answer = await postJson('/shop/orders', {
      type,
      ...toBody(input),
      amount: toQuantity(input.quantity), // the number of items; the server knows the price
      clientRequestId: input.clientRequestId || undefined,
      sourceContentType: source?.type,
      sourceContentId: source?.id,
    })
    return toCreatedOrder(answer)
  },

  /** For products only. */
  async estimateOrder(input: Omit<OrderInput, 'type'>): Promise<CheckoutQuote> {
    const body = { ...toBody(input), quantity: toQuantity(input.quantity) }
    return toCheckoutQuote(await postJson('/shop/orders/estimate', body))
  },

  /** The current state has the server ask the payment channel first. */
  async getOrderPayState(orderId: string, current = false): Promise<OrderPayState> {
    const address = path`/shop/orders/${orderId}` + (current ? '/current' : '')
    return toOrderPayState(Object(await getJson<RawOrder>(address)))
  },

  async getOrderSummary(orderId: string): Promise<OrderSummary> {
    return toOrderSummary(Object(await fetchOrder(orderId)), orderId)
  },

  getWechatMiniPaymentLink: (orderId: string) =>
    postJson<{ scheme?: string }>(path`/shop/orders/${orderId}/pay/mini-program-link`, {}),

  /** For a code on the screen that another phone pays. */
  async payOrderNative(orderId: string) {
    const raw = await postJson<{ code_url?: string; codeUrl?: string }>(
      path`/shop/orders/${orderId}/pay/native`,
      {},
    )
    return { codeUrl: raw.code_url ?? raw.codeUrl, raw }
  },

  payOrderJsapi: (orderId: string, { openid, channel }: { openid?: string; channel?: string } = {}) =>
    postJson(path`/shop/orders/${orderId}/pay/jsapi`, {
      openid: openid || undefined,
      channel: channel || undefined,
    }),

  payOrderApp: (orderId: string, platform: string) =>
    postJson(path`/shop/orders/${orderId}/pay/app`, { platform }),

  async payOrderH5(orderId: string) {
    const answer = await postJson<Partial<Record<'mwebUrl' | 'mweb_url' | 'h5Url', string>>>('/shop/pay/h5', {
      orderId,
    })
    return { mwebUrl: answer.mwebUrl ?? answer.mweb_url ?? answer.h5Url }
  },

  // ---------- Coupons ----------

  getCouponDetail: async (couponId: string): Promise<CouponDetail> =>
    toCouponDetail(await getJson<CouponTemplate>(path`/shop/coupons/${couponId}`)),

  getMyCoupons: async () => ({
    coupons: (await couponApi.fetchMyCoupons()).map(toCoupon),
    tabs: couponTabs,
  }),

  async getCenterCoupons(): Promise<CentreCoupon[]> {
    const mine = couponApi.fetchMyCoupons().catch(() => [])
    const templates = await couponApi.fetchTemplates()
    const held = listHeldTemplates((await mine).map((coupon) => ({ ...coupon, used: false })))
    return templates.map((template) => ({
      id: String(template.id ?? ''),
      ...toCouponTerms(template),
      stock: template.totalCount === -1 ? 9999 : (template.totalCount ?? 0),
      claimed: template.usedCount ?? 0,
      isClaimed: held.has(String(template.id)),
    }))
  },

  claimCoupon: async (couponId: string) => void (await couponApi.claim(couponId)),

  // ---------- Exchange ----------

  async getExchange(orderId: string): Promise<ExchangeContext> {
    const [order, addresses] = await Promise.all([
      orderId ? fetchOrder(orderId).catch(() => undefined) : undefined,
      fetchAddresses().catch(() => []),
    ])
    const { product, sku, skuId, targetId, payAmount, amount } = Object(order) as RawOrder
    const skus = product?.id
      ? await fetchProduct(product.id).then(
          ({ skus }) => skus,
          () => [],
        )
      : []
    const line = product && {
      id: product.id ?? targetId ?? '',
      name: product.title || '商品',
      cover: product.cover ?? '',
      skuId: skuId ?? '',
      skuName: sku?.skuName ?? '',
      price: toAmount(payAmount ?? amount),
      quantity: 1,
      skus: toSkus(skus).map(({ id, specs, skuCode, price }) => ({
        id,
        name: Object.values(specs).join(' ') || skuCode || '规格',
        price,
      })),
    }
    return {
      reasons: exchangeReasons,
      addresses: addresses.map(toAddress) satisfies Address[],
      products: line ? [line] : [],
    }
  },

  async submitExchange(orderId: string, reason: string, images: string[] = []): Promise<true> {
    if (!orderId) throw new Error('缺少订单信息')
    await postJson(path`/shop/orders/${orderId}/after-sale`, {
      type: 'exchange',
      reason,
      images: images.length ? images : undefined,
    })
    return true
  },
}
