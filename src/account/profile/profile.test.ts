import { expect, test } from 'vitest'
import { normalizeProfile } from './profile'

test.each([
  [{}, { isVip: false, vipLevel: '', vipExpiry: '' }],
  [{ memberLevel: 'LIFETIME' }, { isVip: true, vipLevel: '书院会员·终身', vipExpiry: '' }],
  [
    { memberLevel: 'GIFT', memberExpire: new Date(2099, 11, 31, 20).toISOString() },
    { isVip: true, vipLevel: '会员', vipExpiry: '2099-12-31' },
  ],
  [
    { memberLevel: 'MONTHLY', memberExpire: new Date(2020, 0, 31).toISOString() },
    { isVip: false, vipLevel: '', vipExpiry: '2020-01-31' },
  ],
])('a membership counts until it ends: %o', (account, expected) => {
  expect(normalizeProfile(account)).toMatchObject(expected)
})
