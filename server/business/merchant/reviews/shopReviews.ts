import { newestFirst } from '@server/base/records'
import { reviews } from '@server/orders/reviews'
import { findStock } from '@server/orders/stock'

/** The newest first. */
export const listShopReviews = (shopId: string) =>
  reviews.records
    .filter(({ productId }) => findStock(productId, '').product?.merchantId === shopId)
    .sort(newestFirst)

/** Null without a review. */
export const averageRating = (list: { rating: number }[]) =>
  list.length ? list.reduce((sum, { rating }) => sum + rating, 0) / list.length : null
