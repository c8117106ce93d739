import { readerId, stationMasterId } from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { sumLedger } from '@server/base/ledger'
import { resetRecords } from '@server/base/records'
import { listCatalogue } from '@server/catalogue/catalogue'
import { orders, refundOrder } from '@server/orders/orders'
import { callAs } from '@server/testing/callAs'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { expect, test, vi } from 'vitest'
import { roundPrice } from '@/core/format'
import { listCommissions, sumStation } from './commissions'
import { findStationOfCustomer } from './customers'
import { findStationByCode } from './stations'

const teamMasterId = fellows[0].id
const day = 86_400_000

async function buyCourse(buyerId: string, tempReferrerId?: string, place = 1) {
  const course = listCatalogue('course')
    .filter(({ payload }) => Number(payload?.price) > 0)
    .at(-place)!
  const { data } = await callAs(buyerId, `POST /courses/${course.id}/purchase`, { tempReferrerId })
  await callAs(buyerId, `POST /shop/orders/${data.id}/pay/native`)
  payWhatWaits()
  return orders.records.find(({ id }) => id === data.id)!
}

const findCommission = (code: string, id: string) =>
  listCommissions(findStationByCode(code)!).find(({ orderId }) => orderId === id)

test.each([
  ['its code, in any capitals', 'tingxue', 'TINGXUE'],
  ['its master', teamMasterId, 'TINGXUE'],
  ['a station whose term is over', 'BAILU', undefined],
  ['a station that is not paid for', 'SHOUYI', undefined],
  ['nobody', 'NOWHERE', undefined],
])('a buyer who came by %s', async (_, referrer, code) => {
  await buyCourse(readerId, referrer)
  expect(findStationOfCustomer(readerId)?.code).toBe(code)
})

test('the first station keeps its customer, and a master is nobody’s', async () => {
  await buyCourse(readerId, 'TINGXUE')
  const second = await buyCourse(readerId, 'XILING', 2)
  expect(findCommission('TINGXUE', second.id)).toBeDefined()
  expect(findCommission('XILING', second.id)).toBeUndefined()
  const own = await buyCourse(teamMasterId, 'TINGXUE')
  expect(findCommission('TINGXUE', own.id)).toBeUndefined()
})

test('a commission reaches both wallets on the 25th of the next month, and a refund takes it back', async () => {
  vi.setSystemTime('2027-01-26T10:00:00+08:00')
  resetRecords()
  const station = findStationByCode('TINGXUE')!
  const order = await buyCourse(readerId, 'TINGXUE')
  const earned = roundPrice(order.payAmount * 0.2)
  expect(findCommission('TINGXUE', order.id)).toMatchObject({ earned, mgmtBonus: roundPrice(earned / 10) })

  vi.setSystemTime('2027-02-24T23:59:00+08:00')
  expect(findCommission('TINGXUE', order.id)?.isSettled).toBe(false)
  vi.setSystemTime(Date.now() + day)
  const { totalEarning } = sumStation(station)
  const wallets = () => [teamMasterId, stationMasterId].map((id) => sumLedger(id, 'income'))
  const [master, operator] = wallets()
  expect(master).toBe(totalEarning)

  refundOrder(order)
  expect(wallets()).toEqual([roundPrice(master - earned), roundPrice(operator - roundPrice(earned / 10))])
  expect(sumStation(station).totalEarning).toBe(roundPrice(totalEarning - earned))
})

test('an order that is refunded before its settlement never pays', async () => {
  const order = await buyCourse(readerId, 'TINGXUE')
  refundOrder(order)
  vi.setSystemTime(Date.now() + 70 * day)
  const { data } = await callAs(teamMasterId, 'GET /station/my')
  expect(sumLedger(teamMasterId, 'income')).toBe(data.totalEarning)
})
