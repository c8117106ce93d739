import { geomancerId, memberId, newcomerId, poetId, practitionerId, readerId } from '@server/base/accounts'
import { sumLedger } from '@server/base/ledger'
import { listNotifications } from '@server/base/notify'
import { findMembership } from '@server/circles/browse/memberships'
import { expelMember } from '@server/circles/governance/sanctions'
import { changeSettings } from '@server/circles/governance/settings'
import { listFees, sumAmounts } from '@server/circles/manage/income'
import { markPaid, orders } from '@server/orders/orders'
import { callAs } from '@server/testing/callAs'
import { decideAll } from '@server/testing/decideAll'
import { expect, test, vi } from 'vitest'

const day = 86_400_000

async function buy(userId: string, call: string, payMethod = 'ALIPAY') {
  const { data } = await callAs(userId, call)
  markPaid(orders.records.find(({ id }) => id === data.orderId)!, payMethod, data.orderId)
}
const preview = (userId: string, circleId = '101') => callAs(userId, `GET /circle-refund/preview/${circleId}`)
const apply = (userId: string, expectedActualRefund: number) =>
  callAs(userId, 'POST /circle-refund/apply/101', { expectedActualRefund })
const review = (userId: string, id: string, approve = true) =>
  callAs(userId, `POST /circle-refund/${id}/owner-review`, { approve })
const refunded = (userId: string) => sumLedger(userId, 'yuan', 'order_refund')

test('a renewed member gets back what the preview named, and stays until the money is there', async () => {
  await buy(memberId, 'POST /circles/101/renew')
  const { data: offer } = await preview(memberId)
  // Nine days of the first year at 99, and the whole second year at 89.
  expect(offer).toMatchObject({
    paidAmount: 188,
    usedDays: 356,
    dailyCost: 0.27,
    refundBase: 91.44,
    feeAmount: 18.29,
    actualRefund: 73.15,
  })
  const { data: request } = await apply(memberId, 73.15)
  expect((await apply(memberId, 73.15)).code).toBe(409)

  expect((await review(geomancerId, request.id)).code).toBe(403)
  await review(practitionerId, request.id)
  expect((await review(practitionerId, request.id, false)).code).toBe(409)
  decideAll()
  expect([Boolean(findMembership('101', memberId)), refunded(memberId)]).toEqual([true, 0])
  decideAll()
  expect([findMembership('101', memberId), refunded(memberId)]).toEqual([undefined, 73.15])
})

test('an amount that a day has changed is refused', async () => {
  await buy(newcomerId, 'POST /circles/101/join/prepare')
  const { data: offer } = await preview(newcomerId)
  vi.setSystemTime(Date.now() + 1.5 * day)
  expect((await apply(newcomerId, offer.actualRefund)).message).toContain('退款金额已变化')
})

test.each(['owner', 'platform'])('refused by the %s, the member stays and may ask again', async (who) => {
  const { data: request } = await apply(memberId, 1.95)
  await review(practitionerId, request.id, who === 'platform')
  decideAll('订单有争议')
  expect(refunded(memberId)).toBe(0)
  expect((await apply(memberId, 1.95)).code).toBe(200)
})

test('a year that is bought while the request waits goes back whole', async () => {
  const { data: request } = await apply(memberId, 1.95)
  await buy(memberId, 'POST /circles/101/renew')
  await review(practitionerId, request.id)
  decideAll()
  decideAll()
  expect(refunded(memberId)).toBe(90.95)
  expect(
    listNotifications(memberId)
      .map(({ content }) => content)
      .join(),
  ).toContain('另付的 ¥89 已全额退回')
})

test('the owner’s wallet and earnings both lose what goes back, and keep the fee', async () => {
  const readIncome = () => [sumLedger(practitionerId, 'income'), sumAmounts(listFees('101'))]
  const before = readIncome()
  await buy(memberId, 'POST /circles/101/renew')
  await review(practitionerId, (await apply(memberId, 73.15)).data.id)
  decideAll()
  decideAll()
  expect(readIncome().map((after, place) => (after - before[place]).toFixed(2))).toEqual(['15.85', '15.85'])
})

test.each([
  ['is put out', async () => expelMember(findMembership('101', memberId)!)],
  [
    'has left',
    async () => {
      await review(practitionerId, (await apply(memberId, 1.95)).data.id)
      decideAll()
      decideAll()
    },
  ],
])('who %s cannot come back by paying an old renewal', async (_, end) => {
  const { data } = await callAs(memberId, 'POST /circles/101/renew')
  await end()
  markPaid(orders.records.find(({ id }) => id === data.orderId)!, 'ALIPAY', 'late')
  expect(findMembership('101', memberId)).toBeUndefined()
})

test('who is put out gets the rest of their year back without asking anybody', async () => {
  expelMember(findMembership('101', memberId)!)
  decideAll()
  expect(refunded(memberId)).toBe(1.95)
  const news = listNotifications(memberId).map(({ title }) => title)
  expect(news.filter((title) => title.includes('退'))).toEqual(['退款已原路退回', '你在圈内剩余的费用将退回'])
})

test('who is put out waits no longer for the verdict on their own request', async () => {
  await review(practitionerId, (await apply(memberId, 1.95)).data.id)
  expelMember(findMembership('101', memberId)!)
  decideAll()
  expect(refunded(memberId)).toBe(1.95)
})

test('who is put out and may come back pays anew only once the old fee is back', async () => {
  changeSettings('101', { removeBanRejoin: false })
  expelMember(findMembership('101', memberId)!)
  expect((await callAs(memberId, 'POST /circles/101/join/prepare')).message).toContain('退款')
  decideAll()
  decideAll()
  await buy(memberId, 'POST /circles/101/join/prepare')
  expect(findMembership('101', memberId)).toBeDefined()
  expect(refunded(memberId)).toBe(1.95)
})

test('who is put out without an order is told how to get their money', () => {
  expelMember(findMembership('112', readerId)!)
  expect(
    listNotifications(readerId)
      .map(({ title }) => title)
      .join(),
  ).toContain('剩余费用需人工核对')
})

test.each([
  ['a stranger', readerId, '101', '请先加入圈子'],
  ['a year that is over', poetId, '101', '会员已到期'],
  ['the owner', practitionerId, '101', '圈主不能退出'],
  ['a free circle', readerId, '103', '免费圈子'],
  ['a year without an order', readerId, '112', '请由平台人工核对'],
])('there is no offer for %s', async (_, userId, circleId, message) => {
  expect((await preview(userId, circleId)).message).toContain(message)
})

test('what was paid to Apple is checked by hand', async () => {
  await buy(newcomerId, 'POST /circles/101/join/prepare', 'APPLE')
  expect((await preview(newcomerId)).message).toContain('请由平台人工核对')
})
