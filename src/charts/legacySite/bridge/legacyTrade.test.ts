import { expect, test } from 'vitest'
import { legacyPaymentAppId } from '@/charts/legacySite/settings'
import { readLegacyTrade } from './legacyTrade'

const answer = {
  appId: legacyPaymentAppId,
  partnerId: 1900000109,
  prepayId: 'wx_1',
  timeStamp: '1700000000',
  nonceStr: 'n0',
  sign: 'A'.repeat(32),
}

test('numbers reach WeChat as their digits', () => {
  expect(readLegacyTrade(answer)).toMatchObject({
    appid: legacyPaymentAppId,
    partnerid: '1900000109',
    package: 'Sign=WXPay',
  })
})

test.each([
  { appid: 'wx-of-somebody-else' },
  { package: 'prepay_id=1' },
  { partnerId: -1900000109 },
  { timeStamp: '0700000000' },
  { timeStamp: 1700000000000 },
  { sign: 'z'.repeat(32) },
  { prepayId: undefined },
])('a trade with %o is not paid', (fault) => {
  expect(() => readLegacyTrade({ ...answer, ...fault })).toThrow('旧排盘支付参数暂不可用')
})
