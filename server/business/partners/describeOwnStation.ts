import { describePerson } from '@server/base/accounts'
import { toBeijingTime } from '@server/base/beijingTime'
import { orders } from '@server/orders/orders'
import { roundPrice } from '@/core/format'
import { isPaidStatus } from '@/orders/serverOrder'
import { sumStation } from './commissions'
import { listBindings } from './customers'
import type { Station } from './stations'
import { statusOf } from './term'

const sumSelfDiscounts = ({ userId }: Station) =>
  roundPrice(
    orders.records
      .filter((order) => order.userId === userId && isPaidStatus(order.status))
      .reduce((sum, { selfDiscount = 0 }) => sum + selfDiscount, 0),
  )

/** A station as its master gets it. */
export function describeOwnStation(station: Station) {
  const { isDisabled, userId, createdAt, expireAt, ...fields } = station
  const { totalEarning, monthEarning, monthOrders } = sumStation(station)
  return {
    ...fields,
    status: statusOf(station),
    createdAt: toBeijingTime(createdAt),
    expireAt: toBeijingTime(expireAt),
    user: describePerson(userId),
    totalEarning,
    monthEarning,
    monthOrders,
    lockedUsers: listBindings(station).length,
    selfPurchaseSaved: sumSelfDiscounts(station),
  }
}
