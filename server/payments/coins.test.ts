import { practitionerId, readerId } from '@server/base/accounts'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { findLedgerAccount } from './apple/buyers'
import { addCoins, getCoins, spendCoins } from './coins'

test('a request number that somebody else has used costs what it cost them', async () => {
  const pack = { kind: 'VOICE_MINUTES', resourceId: 'circle-1', packKey: 'T10', expectedRevision: 'r1' }
  const buyers = [readerId, practitionerId]
  const before = buyers.map(getCoins)
  for (const buyer of [...buyers, ...buyers])
    await callAs(buyer, 'POST /coin/digital/purchase', { ...pack, requestId: 'same-number' })
  expect(buyers.map((id, place) => before[place] - getCoins(id))).toEqual([60, 60])
})

test('coins that were not taken buy nothing', () => {
  const use = { scene: 'test', refId: 'once' }
  spendCoins(readerId, 10, use)
  expect(() => spendCoins(readerId, 10, use)).toThrow('未扣币')
})

test('what was bought for nothing may be used, but it pays nobody', async () => {
  const shadow = findLedgerAccount(readerId, 'SANDBOX').id
  addCoins(shadow, 300)
  const bounty = { title: '问'.repeat(10), description: '详'.repeat(20), bountyCoin: 60, category: 'GENERAL' }
  const pack = { kind: 'VOICE_MINUTES', resourceId: 'r1', packKey: 'T10', expectedRevision: 'r1' }
  const use = '/apple-iap/sandbox/use'
  const answers = [
    await callAs(readerId, `POST ${use}/bounty/questions`, bounty),
    await callAs(shadow, 'POST /bounty/questions', bounty),
    await callAs(shadow, 'POST /comment', { targetType: 'VIDEO', targetId: '3015', content: '好字' }),
    await callAs(readerId, `POST ${use}/coin/digital/purchase`, { ...pack, requestId: 'test-use' }),
  ]
  expect(answers.map(({ code }) => code)).toEqual([403, 403, 403, 200])
  expect(getCoins(shadow)).toBe(240)
})

test.each(['estimate', 'recharge'])(
  'an odd value is refused, and no fault of the server: %s',
  async (road) => {
    const odd = { toString: 1 }
    const call = road === 'recharge' ? 'POST /shop/recharge/h5' : 'POST /shop/orders/estimate'
    expect((await callAs(readerId, call, { amountCoin: odd, quantity: odd })).code).toBe(400)
  },
)
