import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { grantRight, hasRight } from '@server/base/rights'
import { courses } from '@server/catalogue/courses'
import { addOrderKind } from '@server/orders/orderKinds'
import { orderRight } from '@server/orders/orders'
import { Hono } from 'hono'

addOrderKind('COURSE', {
  describe(targetId, user) {
    if (hasRight(user.id, 'COURSE', targetId)) throw new Refusal('你已购买此课程，可直接学习')
    const course = courses.records.find(({ id }) => id === targetId)
    if (!course) throw new Refusal('课程已下架', 404, 404)
    return course
  },
  deliver: ({ userId, targetId, id }) => grantRight({ userId, kind: 'COURSE', targetId, refId: id }),
  apple: { businessType: 'COURSE', productType: 'NON_CONSUMABLE' },
})

export const routes = new Hono()

routes.post('/courses/:id/purchase', (c) =>
  c.json(success(orderRight(needUser(c), 'COURSE', c.req.param('id')))),
)
