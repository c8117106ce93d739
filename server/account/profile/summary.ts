import { describePoints } from '@server/account/points/earning'
import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { countLikesFor } from '@server/circles/people/published'
import { countMarks, listMarksBy, toPerson } from '@server/content/marks'
import { countOpenAfterSales } from '@server/orders/afterSales/afterSales'
import { orders } from '@server/orders/orders'
import { sendParcel } from '@server/orders/parcels'
import { getCoins } from '@server/payments/coins'
import { countUsableCoupons } from '@server/shop/coupons'
import { Hono } from 'hono'

function countOrders(id: string) {
  const own = orders.records.filter(({ userId }) => userId === id).map((order) => sendParcel(order))
  const goods = own.filter(({ type }) => type === 'PRODUCT')
  const count = (among: typeof own, wanted: string) => among.filter(({ status }) => status === wanted).length
  return {
    pending: count(own, 'PENDING'),
    shipped: count(goods, 'PAID'),
    received: count(goods, 'SHIPPED'),
    refund: countOpenAfterSales(id),
  }
}

export const routes = new Hono()

routes.get('/users/me/summary', (c) => {
  const user = needUser(c)
  const { id } = user
  return c.json(
    success({
      stats: {
        following: listMarksBy('follow', id).length,
        followers: countMarks('follow', toPerson(id)),
        likes: countLikesFor(id),
      },
      assets: { coins: getCoins(id), coupons: countUsableCoupons(id), points: describePoints(user).balance },
      orders: countOrders(id),
    }),
  )
})
