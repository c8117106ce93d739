import { Refusal, success } from '@server/base/answers'
import { toBeijingTime } from '@server/base/beijingTime'
import { notify } from '@server/base/notify'
import { readBody, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { answerPage } from '@server/business/merchant/office/answerPage'
import { noteAudit } from '@server/business/merchant/office/audit'
import { needShop } from '@server/business/merchant/office/shops'
import { findStock } from '@server/orders/stock'
import { Hono } from 'hono'
import { listShopReviews } from './shopReviews'

const titleOf = (productId: string) => findStock(productId, '').product?.title

export const routes = new Hono()

/** The shop does not learn who has written them. */
routes.get('/merchant-backend/reviews', (c) => {
  const stars = Number(c.req.query('rating'))
  const found = listShopReviews(needShop(c).shop.id).filter(({ rating }) => !stars || rating === stars)
  return answerPage(c, found, ({ id, productId, rating, content, images, reply, createdAt }) => ({
    id,
    rating,
    content,
    images,
    reply,
    product: { title: titleOf(productId) },
    createdAt: toBeijingTime(createdAt),
  }))
})

routes.post('/merchant-backend/reviews/:id/reply', async (c) => {
  const seat = needShop(c)
  const reply = readWords((await readBody(c)).reply, '回复内容', 500)
  const review = listShopReviews(seat.shop.id).find(({ id }) => id === c.req.param('id'))
  if (!review) throw new Refusal('评价不存在', 404, 404)
  if (review.reply === reply) return c.json(success())
  if (review.reply) throw new Refusal('该评价已回复')
  Object.assign(review, { reply, repliedAt: daysAgo(0) })
  noteAudit(seat, '回复评价', titleOf(review.productId))
  notify(review.userId, {
    type: 'COMMENT',
    title: `${seat.shop.shopName}回复了你的评价`,
    content: reply,
    targetType: 'PRODUCT_REVIEW',
    targetId: review.productId,
  })
  return c.json(success())
})
