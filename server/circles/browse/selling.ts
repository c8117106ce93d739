import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { findRights, grantRight, hasRight } from '@server/base/rights'
import type { Order } from '@server/orders/order'
import { type AppleListing, addOrderKind, inMonths } from '@server/orders/orderKinds'
import { orderRight, orders } from '@server/orders/orders'
import { Hono } from 'hono'

const circleFee = 99

const circleRules = {
  required: true,
  revision: 'r1',
  items: [
    { id: '1', text: '以文会友，不问出身；论事不论人。' },
    { id: '2', text: '圈内命例与来信只供研习，不外传。' },
  ],
}

const listing: AppleListing = {
  businessType: 'CIRCLE',
  productType: 'NON_RENEWING_SUBSCRIPTION',
  rules: circleRules,
}

/** A year in a circle; renewing early loses no day. */
function admitToCircle({ userId, targetId, id }: Order) {
  const ends = findRights(userId, 'CIRCLE', targetId).map(({ until = '' }) => until)
  const last = ends.sort().at(-1)
  grantRight({
    userId,
    kind: 'CIRCLE',
    targetId,
    refId: id,
    until: inMonths(12, last ? new Date(last) : undefined),
  })
}

addOrderKind('CIRCLE_JOIN', {
  describe(targetId, user) {
    if (hasRight(user.id, 'CIRCLE', targetId)) throw new Refusal('你已是圈子成员')
    return { title: '加入圈子', price: circleFee }
  },
  deliver: admitToCircle,
  apple: { ...listing, isMeant: (circleId, { id }) => !hasRight(id, 'CIRCLE', circleId) },
})

addOrderKind('CIRCLE_RENEW', {
  describe: () => ({ title: '圈子续费', price: circleFee }),
  deliver: admitToCircle,
  apple: { ...listing, isMeant: (circleId, { id }) => hasRight(id, 'CIRCLE', circleId) },
})

export const routes = new Hono()

routes.post('/circles/:id/join/prepare', (c) => {
  const { id, amount, reused } = orderRight(needUser(c), 'CIRCLE_JOIN', c.req.param('id'))
  return c.json(success({ orderId: id, priceYuan: amount, reused }))
})

for (const step of ['join', 'renew'])
  routes.post(`/circles/:circleId/${step}/confirm`, async (c) => {
    const user = needUser(c)
    const orderId = readText((await readBody(c)).orderId)
    const order = orders.records.find(({ id, userId }) => id === orderId && userId === user.id)
    if (order?.status !== 'PAID') throw new Refusal('订单尚未支付')
    return c.json(success({ joined: true }))
  })
