import { expect, test } from 'vitest'
import { describeEntitlement, type Entitlement } from './entitlement'

const now = Date.parse('2025-03-05T12:00:00Z')
const quota = { entitlementKey: 'quota.ai', kind: 'QUOTA', quantity: 3, unlimited: false }

test.each<[Partial<Entitlement>, string]>([
  [{}, '智能对话额度 3次 可使用 长期有效'],
  [{ unlimited: true, quantity: 0 }, '智能对话额度 不限次数 可使用 长期有效'],
  [{ entitlementKey: 'new', kind: 'COUPON', quantity: 2 }, '优惠券权益 2张 可使用 长期有效'],
  [{ entitlementKey: 'new', kind: 'NEW' }, '服务权益 3份 可使用 长期有效'],
  [{ kind: 'ACCESS', quantity: 0 }, '智能对话额度 已用完 已用完 长期有效'],
  [{ validUntil: '2025-03-05T12:00:00Z', quantity: 0 }, '智能对话额度 已过期 已过期 有效期至 2025.03.05'],
  [
    { effectiveStatus: 'REVOKED', validUntil: '2024-01-07T12:00:00Z' },
    '智能对话额度 已撤销 已撤销 有效期至 2024.01.07',
  ],
  [{ validFrom: '2025-04-01T12:00:00Z', quantity: 0 }, '智能对话额度 待生效 待生效 2025.04.01 生效'],
])('%j reads "%s"', (change, text) => {
  const { label, quantity, status, validity, available } = describeEntitlement({ ...quota, ...change }, now)
  expect([label, quantity, status, validity].join(' ')).toBe(text)
  expect(available).toBe(status === '可使用')
})
