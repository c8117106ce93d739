import { afterEach, expect, test, vi } from 'vitest'
import { storage } from '@/platform/storage'
import {
  beginPendingPurchase,
  type ConfirmedPurchase,
  cancelDirectPurchase,
  clearRejectedVerification,
  completePendingPurchase,
  type DirectPurchaseIntent,
  discardPendingPurchase,
  findPendingRecord,
  type JournalOwner,
  readExplicitCancels,
  readPendingJournal,
  recordPendingDelivered,
  recordPendingTransaction,
} from './journal'

const id = '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b101'
const owner: JournalOwner = { kind: 'ACCOUNT', id }
const direct: DirectPurchaseIntent = {
  intentId: '1b6f3d52-8c1e-4a57-9d34-5e2a7c90b101',
  businessType: 'COURSE',
  targetId: '1001',
  mappingRevision: 'm1',
  productType: 'NON_CONSUMABLE',
}
const reply: ConfirmedPurchase = {
  success: true,
  transactionId: '7',
  productId: 'p',
  environment: 'Production',
  ledgerScope: 'PRODUCTION',
}

/** The roads that lead to each phase. */
const roads = {
  none: () => {},
  asked: () => beginPendingPurchase(owner, { productId: 'p', direct }),
  paid: () => {
    roads.asked()
    recordPendingTransaction(owner, '7', 'p')
  },
  delivered: () => {
    roads.paid()
    recordPendingDelivered(owner, reply)
  },
  completed: () => {
    roads.delivered()
    completePendingPurchase(owner)
  },
}
const events = {
  begin: () => beginPendingPurchase(owner, { productId: 'q' }),
  pay: () => recordPendingTransaction(owner, '7', 'p'),
  payOther: () => recordPendingTransaction(owner, '8', 'p'),
  deliver: () => recordPendingDelivered(owner, reply),
  complete: () => completePendingPurchase(owner),
  discard: () => discardPendingPurchase(owner),
  cancel: () => cancelDirectPurchase(owner),
  reject: () => clearRejectedVerification(owner, '7'),
}

const [asked, paid, delivered, done] = ['PAYMENT_UNKNOWN', 'VERIFY_PENDING', 'DELIVERED_PENDING', 'COMPLETED']
const open = '原 Apple 交易仍待核对，请先核对未完成交易，不要重复支付'
const other = '另一笔原交易仍待核对，请勿重复支付'
const unseen = '原交易状态待核对'
const settled = '原交易已有处理结果，请先核对'
const bought = '原商品交易已有处理结果，请先核对'

test.each([
  // from        begin  pay   payOther deliver    complete   discard  cancel  reject
  ['none', [asked, paid, paid, unseen, undefined, settled, bought, undefined]],
  ['asked', [open, paid, paid, unseen, done, undefined, done, asked]],
  ['paid', [open, paid, other, delivered, done, settled, bought, undefined]],
  ['delivered', [open, paid, other, delivered, done, settled, bought, delivered]],
  ['completed', [asked, paid, paid, delivered, done, settled, bought, done]],
] as const)('a purchase that is %s', (road, outcomes) => {
  const reached = Object.values(events).map((event) => {
    localStorage.clear()
    roads[road]()
    try {
      event()
    } catch (error) {
      return (error as Error).message
    }
    return findPendingRecord(owner)?.phase
  })
  expect(reached).toEqual(outcomes)
})

test('a cancelled item is remembered until it is bought again', () => {
  roads.asked()
  cancelDirectPurchase(owner)
  expect(readExplicitCancels()).toEqual([
    { owner: id, productId: 'p', direct: { ...direct, explicitlyCancelled: true } },
  ])
  roads.asked()
  expect(readExplicitCancels()).toEqual([])
  storage.set('apple_iap_direct_cancelled_v1', [{}])
  expect(readExplicitCancels).toThrow('原明确取消用途待核，请保留应用数据')
})

test('one buyer has one record, however the id is written', () => {
  roads.asked()
  expect(() => beginPendingPurchase({ kind: 'GUEST', id: id.toUpperCase() }, { productId: 'q' })).toThrow(
    open,
  )
})

const record = { owner, productId: 'p', phase: 'COMPLETED', purpose: 'DIRECT' }
test.each([
  [{ version: 2, records: [] }, '原购买状态不完整'],
  [{ version: 1, records: [{ ...record, phase: 'PAID' }] }, '原购买状态不完整'],
  [{ version: 1, records: [{ ...record, transactionId: '' }] }, '原购买状态不完整'],
  [{ version: 1, records: [record, record] }, '原购买状态待核对，请勿再次支付'],
])('a journal that nobody understands is kept as it is', (journal, message) => {
  storage.set('apple_iap_pending_v1', journal)
  expect(readPendingJournal).toThrow(message)
  expect(events.begin).toThrow(message)
  expect(storage.get('apple_iap_pending_v1')).toEqual(journal)
})

afterEach(() => {
  vi.restoreAllMocks()
  localStorage.clear()
  // What could not be written counts until the next write.
  recordPendingTransaction(owner, '7', 'p')
})

test('a device that keeps an older value blocks the buyer all the same', () => {
  vi.spyOn(storage, 'set').mockImplementation(() => {})
  expect(roads.asked).toThrow('无法保存原购买状态，请保留应用数据；不要重复支付')
  expect(findPendingRecord(owner)?.phase).toBe('PAYMENT_UNKNOWN')
  expect(storage.get('apple_iap_pending_v1')).toBeUndefined()
})

test('an end that cannot be written leaves the buyer blocked', () => {
  roads.delivered()
  vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new DOMException('QuotaExceededError')
  })
  expect(events.complete).toThrow('无法保存原购买状态')
  expect(findPendingRecord(owner)?.phase).toBe('DELIVERED_PENDING')
})
