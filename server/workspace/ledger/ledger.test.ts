import { poetId } from '@server/base/accounts'
import { book } from '@server/base/ledger'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'

test('a month adds what the platform paid to what was written down; refunds lessen it, withdrawals do not', async () => {
  const earn = (amount: number, scene: string, description: string) =>
    book(
      { userId: poetId, currency: 'income', amount, scene, description, refId: '' },
      '2021-03-15T12:00:00Z',
    )
  earn(100.1, 'earning', '课程分成：宋词十家')
  earn(-20, 'earning_refund', '课程退款：宋词十家')
  earn(-50, 'withdraw', '提现')
  for (const occurredAt of ['2021-03-31', '2021-04-01'])
    await callAs(poetId, 'POST /practitioner/ledger', {
      service: '起名',
      amount: 0.2,
      payMethod: '现金',
      occurredAt,
    })

  const { stats, entries } = (await callAs(poetId, 'GET /practitioner/ledger?month=2021-03')).data
  expect(stats).toEqual({ total: 80.3, manualTotal: 0.2, platformTotal: 80.1, count: 2, avg: 50.15 })
  expect(entries).toMatchObject([
    { editable: true },
    { editable: false },
    { service: '课程分成', note: '宋词十家' },
  ])
  expect((await callAs(poetId, `DELETE /practitioner/ledger/${entries[2].id}`)).code).toBe(404)
})
