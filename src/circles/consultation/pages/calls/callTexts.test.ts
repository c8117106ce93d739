import { expect, test } from 'vitest'
import type { ConsultCall } from '@/circles/consultation/call'
import { describeAmount, formatShortDuration, writeBill } from './callTexts'

const call = (given: Partial<ConsultCall>) =>
  ({ status: 'ENDED', pricePerMinute: 10, prepaidCoin: 100, ...given }) as ConsultCall

test.each([
  [45, '45 秒', '45 秒（计 1 分钟）'],
  [65, '1 分 5 秒', '1 分 5 秒（计 2 分钟）'],
  [120, '2 分钟', '2 分 0 秒（计 2 分钟）'],
])('%i seconds are listed as %s and billed as %s', (durationSec, listed, billed) => {
  expect([formatShortDuration(durationSec), writeBill(call({ durationSec }), true)[0].value]).toEqual([
    listed,
    billed,
  ])
})

test.each<[Partial<ConsultCall>, boolean, string[]]>([
  [{ settledCoin: 70, refundedCoin: 30 }, true, ['实际费用 70 金币', '差额退回 30 金币', '实际支付 70 金币']],
  [
    { settledCoin: 100, refundedCoin: 0 },
    false,
    ['发起方预扣 100 金币', '实际费用 100 金币', '订单金额 100 金币'],
  ],
  [{ status: 'CANCELLED' }, true, ['发起时预扣 100 金币', '退回 100 金币', '实际支付 0 金币']],
])('the bill of %j (for the caller: %s) ends with %j', (given, isCaller, lines) => {
  expect(
    writeBill(call(given), isCaller)
      .slice(-3)
      .map(({ label, value }) => `${label} ${value}`),
  ).toEqual(lines)
})

test.each([
  ['WAITING', '−100 金币', '—'],
  ['MISSED', '0 金币', '0 金币'],
  ['ENDED', '−70 金币', '70 金币'],
])('a call that is %s shows %s to the caller and %s to the expert', (status, ...amounts) => {
  expect(
    [true, false].map((isCaller) => describeAmount(call({ status, settledCoin: 70 }), isCaller).amount),
  ).toEqual(amounts)
})
