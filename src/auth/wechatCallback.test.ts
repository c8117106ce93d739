import { readFileSync } from 'node:fs'
import { expect, test, vi } from 'vitest'

const [, script] = /<script>(.*)<\/script>/s.exec(readFileSync('public/wechat-callback.html', 'utf8'))!

/** Where the page leads a person who comes back with this query. */
function comeBack(query: Record<string, string>): string {
  const replace = vi.fn()
  new Function('location', script)({ search: `?${new URLSearchParams(query)}`, replace })
  return replace.mock.calls[0][0]
}

const pay = (payment: unknown) =>
  `wxpay.${btoa(JSON.stringify(payment)).replace(/\+/g, '-').replace(/\//g, '_')}`
const orderId = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b1ff'
const hex = 'a1'.repeat(24)
const invalid = '/h5/pkg-mall/home/index?paymentCallback=invalid'

test.each([
  ['wxlogin.', '/h5/pkg-auth/login/index?wx_login=1'],
  [`wxbind.${hex}`, '/h5/pkg-mine/bind-accounts/index?wx_bind=1'],
  [`wxbind.${hex}0`, invalid],
  [`wxbind.${hex.toUpperCase()}`, invalid],
  [pay({ orderId }), `/h5/pkg-shop/paying/index?orderId=${orderId}&method=wechat&amount=0`],
  [
    pay({ orderId }).replace(/=+$/, ''),
    `/h5/pkg-shop/paying/index?orderId=${orderId}&method=wechat&amount=0`,
  ],
  [pay({ orderId: orderId.slice(1) }), invalid],
  [
    pay({ scene: 'recharge', amountCoin: 600, rechargeOrderNo: 'R 1', amount: '60', returnLiveRoomId: '7' }),
    '/h5/pkg-shop/paying/index?scene=recharge&amountCoin=600&rechargeOrderNo=R+1&method=wechat&amount=60&returnLiveRoomId=7',
  ],
  [pay({ scene: 'recharge', amountCoin: 0 }), invalid],
  [pay({ scene: 'recharge', amountCoin: '6a' }), invalid],
  ['wxpay.no base64', invalid],
  ['elsewhere', invalid],
])('the state %s leads to %s', (state, target) => {
  const proof = target === invalid ? '' : `&${new URLSearchParams({ code: 'c 1', state })}`
  expect(comeBack({ code: ' c 1 ', state })).toBe(target + proof)
})

test('without a code there is nothing to go on with', () => {
  expect(comeBack({ code: ' ', state: 'wxlogin.2' })).toBe(invalid)
})
