import { expect, test, vi } from 'vitest'
import { toMembershipStatus } from '@/circles/browse/membership'
import {
  applyMembershipAnswers,
  type CircleMembershipView,
  createMembershipView,
  isSettledMember,
  joinButtonLabel,
  type MembershipAnswers,
  renewBanner,
} from './membershipView'

const circle = { type: 'FREE', price: 0, needApproval: true } as const
const member = toMembershipStatus({ joined: true, role: 'ADMIN' })
const stranger = toMembershipStatus({ joined: false })
const paid = { paymentPending: true, paymentOrderId: 'o1' }

test.each<[string, Partial<CircleMembershipView>, Partial<MembershipAnswers>, string]>([
  ['signed out meanwhile', { joined: true, role: 'ADMIN' }, { asker: 'visitor' }, '申请加入'],
  ['no status', { joined: true, role: 'ADMIN' }, {}, '状态未确认 · 重试'],
  ['the requests are not known', {}, { status: stranger }, '状态未确认 · 重试'],
  ['a guest has no requests', {}, { asker: 'guest', status: stranger }, '申请加入'],
  ['a request waits', {}, { status: stranger, hasPendingRequest: true }, '审核中 · 查看进度'],
  ['it was refused', { pendingReview: true }, { status: stranger, hasPendingRequest: false }, '申请加入'],
  [
    'the year is over',
    {},
    { status: { ...stranger, expired: true }, hasPendingRequest: false },
    '续费后继续交流',
  ],
  ['paid, and no status', { paymentPending: true }, {}, '重新确认入圈权益'],
  ['paid, and let in', { paymentPending: true }, { status: member }, '已加入'],
  ['a member whose renewal is not confirmed', paid, { status: member }, '重新确认入圈权益'],
  ['and once it is', { ...paid, paymentConfirmed: true }, { status: member }, '已加入'],
])('%s', (_, before, answers, label) => {
  const view = createMembershipView(before)
  applyMembershipAnswers(view, circle, { asker: 'account', ...answers })
  expect(joinButtonLabel(view, circle)).toBe(label)
  expect(isSettledMember(view)).toBe(label === '已加入')
  expect(view.role).toBe(answers.status?.role ?? null)
})

test.each([
  ['2026-03-16T12:00:00Z', '会员将于 15 天后到期'],
  ['2026-03-16T12:00:01Z', ''],
])('a year that ends on %s: %s', (expireAt, text) => {
  vi.setSystemTime('2026-03-01T12:00:00Z')
  expect(renewBanner(createMembershipView({ joined: true, expireAt }), { type: 'YEARLY' })).toBe(text)
})
