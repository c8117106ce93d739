import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { grantRight, rights } from '@server/base/rights'
import { addOrderKind } from '@server/orders/orderKinds'
import { onOrderUndone, orderRight } from '@server/orders/orders'
import { Hono } from 'hono'
import { isEnrolled } from './access'
import { findCourse, needCourse } from './courses'
import { bookEarning, takeEarningBack } from './earnings'

addOrderKind('COURSE', {
  describe(targetId, user) {
    const course = findCourse(targetId)
    if (course?.auditStatus !== 'APPROVED') throw new Refusal('课程已下架', 404, 404)
    if (isEnrolled(user.id, course)) throw new Refusal('你已购买此课程，可直接学习')
    return needCourse(targetId, user.id)
  },
  deliver(order) {
    const { userId, targetId, id } = order
    const { validityDays: days, teacherId } = findCourse(targetId)!
    grantRight({ userId, kind: 'COURSE', targetId, refId: id, until: days ? daysAgo(-days) : undefined })
    bookEarning(teacherId, order)
  },
  apple: { businessType: 'COURSE', productType: 'NON_CONSUMABLE' },
})

onOrderUndone((order) => {
  if (order.type !== 'COURSE') return
  rights.records = rights.records.filter(({ refId }) => refId !== order.id)
  takeEarningBack(order)
})

export const routes = new Hono()

routes.post('/courses/:id/purchase', async (c) => {
  const user = needUser(c)
  const referrerId = readText((await readBody(c)).tempReferrerId) || undefined
  return c.json(success(orderRight(user, 'COURSE', c.req.param('id'), 1, { referrerId })))
})
