import { findAccount, memberId } from '@server/base/accounts'
import { markPaid, orderRight, orders } from '@server/orders/orders'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { type CircleRenewQuote, extendExpiry, formatExpiry, listPlans } from './renewal'

test.each<[string, unknown, number[]]>([
  ['no quote', undefined, [99, 198]],
  ['a price as text', { priceYuan: '89', twoYear: { priceYuan: 170 } }, [99, 198]],
  ['one year alone', { priceYuan: 89 }, [89, 198]],
  ['a free year', { priceYuan: 0, twoYear: { priceYuan: 80 } }, [0, 80]],
])('the plans with %s', (_, quote, prices) => {
  expect(listPlans(99, quote as CircleRenewQuote).map(({ price }) => price)).toEqual(prices)
})

test.each([
  [new Date(2027, 2, 1, 12), '2028 年 2 月 29 日'],
  [new Date(2026, 0, 1, 12), '2027 年 6 月 1 日'],
])('a year on from %s ends on %s', (expiry, end) => {
  vi.setSystemTime(new Date(2026, 5, 1, 12))
  expect(formatExpiry(extendExpiry(expiry, 1))).toBe(end)
})

const listRenewals = () =>
  orders.records.filter(({ type, userId }) => type === 'CIRCLE_RENEW' && userId === memberId)

async function openRenewal(): Promise<void> {
  signIn(memberId)
  await visit('/pkg-circle/circles/renew?id=101')
  await screen.findByText(/老成员专享/)
}

test('an order whose answer was lost is the one that is paid', async () => {
  await openRenewal()
  cutRoad('POST /circles/101/renew', 'back')
  await press('续费一年')
  await expect.poll(listRenewals).toHaveLength(1)
  await press('续费一年')
  await expect.poll(currentPagePath).toContain(`orderId=${listRenewals()[0].id}`)
  expect(listRenewals()).toHaveLength(1)
})

test('a year that was paid in another tab is shown before one more is sold', async () => {
  await openRenewal()
  orderRight(findAccount(memberId)!, 'CIRCLE_RENEW', '101')
  markPaid(listRenewals()[0], 'ALIPAY', 'trade')

  await press('续费一年')
  await screen.findByText('会员有效期已更新，请确认是否还要续费')
  expect(document.body.textContent).toMatch(/还有\s*374\s*天到期/)
  expect(currentPagePath()).toContain('circles/renew')

  await press('续费一年')
  await expect.poll(currentPagePath).toContain('paying')
})
