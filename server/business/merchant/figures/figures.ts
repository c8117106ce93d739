import { toBeijingDate } from '@server/base/beijingTime'
import { daysAgo } from '@server/base/records'
import { isSale, listShopOrders, sumPaid } from '@server/business/merchant/orders/shopOrders'
import { listingOf, listShopProducts } from '@server/business/merchant/products/shopProducts'
import { averageRating, listShopReviews } from '@server/business/merchant/reviews/shopReviews'
import { articles, describeArticle } from '@server/circles/posts/articles'
import type { MerchantMetrics } from '@/business/merchant/desk/orderTrend'
import type { MerchantContentStats } from '@/business/merchant/figures/contentStats'
import type { MerchantDashboardSummary } from '@/business/merchant/office/shop'

function countGoods(shopId: string) {
  const all = listShopProducts(shopId)
  const publishedProducts = all.filter((product) => listingOf(product).status === 'ON_SALE').length
  return { totalProducts: all.length, publishedProducts, draftProducts: all.length - publishedProducts }
}

/** Counts are of all orders, as in the lists that they open; sums are of what is paid for and not refunded. */
export function summarizeShop(shopId: string): MerchantDashboardSummary {
  const [all, reviews] = [listShopOrders(shopId), listShopReviews(shopId)]
  const isToday = (time?: string) => time && toBeijingDate(time) === toBeijingDate()
  return {
    todaySales: sumPaid(all.filter((order) => isSale(order) && isToday(order.paidAt))),
    todayOrders: all.filter(({ createdAt }) => isToday(createdAt)).length,
    totalSales: sumPaid(all.filter(isSale)),
    totalOrders: all.length,
    totalProducts: countGoods(shopId).publishedProducts,
    pendingReviews: reviews.filter(({ reply }) => !reply).length,
    rating: averageRating(reviews) ?? 0,
  }
}

export function measureDays(shopId: string, days: number): MerchantMetrics {
  const dates = Array.from({ length: days }, (_, index) => toBeijingDate(daysAgo(days - 1 - index)))
  const isRecent = ({ createdAt }: { createdAt: string }) => toBeijingDate(createdAt) >= dates[0]
  const ordered = listShopOrders(shopId)
    .filter(isRecent)
    .map(({ createdAt }) => toBeijingDate(createdAt))
  return {
    items: dates.map((date) => ({ date, ordersCount: ordered.filter((one) => one === date).length })),
    summary: {
      ordersCount: ordered.length,
      avgRating: averageRating(listShopReviews(shopId).filter(isRecent)),
    },
  }
}

export function countContent(shopId: string): MerchantContentStats {
  const published = articles.records
    .filter(({ authorId, isPublished, isApproved }) => authorId === shopId && isPublished && isApproved)
    .map((article) => describeArticle(article, shopId))
  return {
    ...countGoods(shopId),
    publishedArticles: published.length,
    totalViews: published.reduce((sum, { viewCount }) => sum + viewCount, 0),
    totalLikes: published.reduce((sum, { likeCount }) => sum + likeCount, 0),
  }
}
