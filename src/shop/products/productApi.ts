import { fetchIsCollected, setCollected } from '@/content/reactions/reactionApi'
import type { PagedResult } from '@/core/server/apiAnswer'
import { listIn } from '@/core/server/listIn'
import { path, toQuery } from '@/core/server/path'
import { getJson, getJsonPage, getJsonSilent } from '@/core/server/requestClient'
import { couponApi } from '@/shop/coupons/couponApi'
import { findClaimObstacle } from '@/shop/coupons/coupons'
import { promotionApi } from '@/shop/promotions/promotionApi'
import { fetchProduct } from './fetchProduct'
import { mallBanners, mallQuickEntries, productSortOptions, reviewSortOptions } from './mallTables'
import {
  type Product,
  type RawProduct,
  type ReviewsAnswer,
  summarizeReviews,
  toMallProduct,
  toProduct,
  toProductCard,
  toReview,
  toStoreProduct,
} from './products'

export interface MallFilter {
  page?: number
  pageSize?: number
  category?: string
  keyword?: string
  priceMin?: number
  priceMax?: number
  sort?: string
}

export const productApi = {
  async getProduct(productId: string): Promise<Product> {
    const reviews = getJsonSilent<ReviewsAnswer>(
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
        (offered) => offered.filter((coupon) => !findClaimObstacle(coupon)).length,
        () => 0,
      ),
      promotionApi.getFlashSale().then(
        ({ products }) => products.length > 0,
        () => false,
      ),
      promotionApi.getActiveGroupBuys().then(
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
    const answer: PagedResult<RawProduct> = await getJsonPage(`/shop/products?${toQuery(fields)}`)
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

  isProductFavorited: (targetId: string) =>
    fetchIsCollected({ targetType: 'PRODUCT', targetId }).catch(() => false),
  toggleProductFavorite: (targetId: string, isOn: boolean) =>
    setCollected({ targetType: 'PRODUCT', targetId }, isOn),
}
