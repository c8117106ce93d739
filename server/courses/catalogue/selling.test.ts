import { newcomerId } from '@server/base/accounts'
import { sumLedger } from '@server/base/ledger'
import { markPaid, orderRight, orders, refundOrder } from '@server/orders/orders'
import { findLedgerAccount } from '@server/payments/apple/buyers'
import { expect, test } from 'vitest'
import { hasAccess } from './access'
import { findCourse } from './courses'
import './selling'

test.each([
  ['a sale', 'PRODUCTION', 139.3],
  ['a test purchase', 'SANDBOX', 0],
] as const)(
  'the share of the teacher in %s is booked once, and goes back with a refund',
  (_, scope, share) => {
    const course = Object.assign(findCourse('1001')!, { price: 199 })
    const buyer = findLedgerAccount(newcomerId, scope)
    const before = sumLedger(course.teacherId, 'income')
    const earned = () => sumLedger(course.teacherId, 'income') - before

    const { id } = orderRight(buyer, 'COURSE', course.id)
    const order = orders.records.find((one) => one.id === id)!
    expect(earned()).toBe(0)
    for (const _ of [1, 2]) markPaid(order, 'WECHAT', 'paid-once')
    expect(earned()).toBeCloseTo(share)
    expect(hasAccess(buyer, course)).toBe(true)

    for (const _ of [1, 2]) refundOrder(order)
    expect(earned()).toBe(0)
    expect(hasAccess(buyer, course)).toBe(false)
  },
)
