import { expect, test } from 'vitest'
import { toAfterSale } from './afterSale'
import { normalizeDisputeListItem, toDisputeDetail, writeDisputeReason } from './dispute'
import { cleanGarbledText, splitEvidenceImages } from './reasonText'

const [one, two] = ['https://a.cn/1.jpg', 'HTTP://a.cn/2.jpg']

test.each([
  [`破损\n[凭证图片] ${one} ${two}`, '破损', [one, two]],
  [`甲\n[凭证图片] ${one}\n[凭证图片] ${two}`, `甲\n[凭证图片] ${one}`, [two]],
  [`破损[凭证图片] ${one}`],
  [`破损\n[凭证图片] ${one} javascript:alert(1)`],
  [`破损\n[凭证图片] ${`${one} `.repeat(6)}`],
  ['破损\n[凭证图片] '],
] as [string, string?, string[]?][])('the pictures of %j', (text, reason = text, images = []) => {
  expect(splitEvidenceImages(text)).toEqual({ reason, images })
})

test.each([
  [' 口沿\n有冲线 ', '口沿有冲线'],
  ['口沿\ufffd冲线', '口沿冲线'],
  ['坏\ufffd', ''],
  ['ĄĆĘ坏了', ''],
])('%j is shown as %j', (text, shown) => {
  expect(cleanGarbledText(text)).toBe(shown)
})

test.each([
  [
    { type: ' RETURN ', status: 'APPROVED', logistics: '老街 88 号' },
    { logistics: { address: '老街 88 号' } },
  ],
  [
    { status: 'REJECTED', logistics: '"已拆封"' },
    { type: 'refund_only', rejectReason: '已拆封' },
  ],
  [{ status: 'REJECTED', logistics: '[1]' }, { rejectReason: expect.stringContaining('联系客服') }],
  [
    { type: 'OTHER', status: 'NEW', order: { amount: '12.5' } },
    { type: 'dispute', status: 'pending', amount: 12.5, canCancel: false },
  ],
])('an old or odd record is read: %j', (raw, record) => {
  expect(toAfterSale(raw)).toMatchObject(record)
})

test('a long description gives way to what the buyer wants', () => {
  const reason = writeDisputeReason('not_received', '等'.repeat(500), '全额退款')
  expect(reason).toHaveLength(500)
  expect(toDisputeDetail({ reason })).toMatchObject({
    description: expect.stringMatching(/^未收到货；等+$/),
    expectation: '全额退款',
  })
})

test('refunds have names among the disputes', () => {
  expect(
    ['refund_only', 'refund_with_return'].map((type) => normalizeDisputeListItem({ type }).type),
  ).toEqual(['仅退款', '退货退款'])
})
