import { addAccount, readerId, stationMasterId } from '@server/base/accounts'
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

const listPriced = (kind: string) => listCatalogue(kind).filter(({ payload }) => Number(payload?.price) > 0)

async function pay(buyerId: string, orderId: string) {
  await callAs(buyerId, `POST /shop/orders/${orderId}/pay/native`)
  payWhatWaits()
  return orders.records.find(({ id }) => id === orderId)!
}

const orderCourse = (buyerId: string, tempReferrerId?: string, place = 1) =>
  callAs(buyerId, `POST /courses/${listPriced('course').at(-place)!.id}/purchase`, { tempReferrerId })

const buyCourse = async (buyerId: string, tempReferrerId?: string, place = 1) =>
  pay(buyerId, (await orderCourse(buyerId, tempReferrerId, place)).data.id)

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

test('an order that was left unpaid earns for the station whose link brings the buyer back', async () => {
  const { data: left } = await orderCourse(readerId)
  await buyCourse(readerId, 'TINGXUE')
  expect(findCommission('TINGXUE', left.id)).toBeDefined()
})

test.each([
  [6, 'CIRCLE'],
  [8, undefined],
])('a circle that is joined %i days after a visit to a station earns: %s', async (days, type) => {
  const newcomerId = addAccount({ phone: '13900004444' }).id
  await callAs(newcomerId, 'GET /station/brand/TINGXUE/pinned')
  vi.setSystemTime(Date.now() + days * day)
  const { data } = await callAs(newcomerId, `POST /circles/${listPriced('circle')[0].id}/join/prepare`)
  const order = await pay(newcomerId, data.orderId)
  expect(findCommission('TINGXUE', order.id)?.type).toBe(type)
})

test('an applicant is a customer until their own station is paid for, and then sees their own rail', async () => {
  const { data: own } = await callAs(readerId, 'POST /station/apply', { name: '砚边书屋', code: 'YANBIAN' })
  const before = await buyCourse(readerId, 'TINGXUE')
  const fee = await callAs(readerId, 'POST /shop/orders', {
    type: 'STATION_MASTER',
    targetId: own.id,
    amount: 1,
  })
  await pay(readerId, fee.data.id)
  const after = await buyCourse(readerId, 'TINGXUE', 2)
  expect([before, after].map(({ id }) => Boolean(findCommission('TINGXUE', id)))).toEqual([true, false])
  expect((await callAs(readerId, 'GET /public/station-pinned?board=home')).data.station.id).toBe(own.id)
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
