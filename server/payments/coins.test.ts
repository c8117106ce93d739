import { practitionerId, readerId } from '@server/base/accounts'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { getCoins, spendCoins } from './coins'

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
