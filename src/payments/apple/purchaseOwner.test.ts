import { expireAccessTokens, readerId } from '@server/base/accounts'
import { appStore } from '@server/payments/apple/appStore'
import { guests } from '@server/payments/apple/buyers'
import { purchases } from '@server/payments/apple/purchases'
import { beforeEach, expect, test, vi } from 'vitest'
import { clearSession } from '@/core/session/session'
import { quoteCoinPurchase } from '@/payments/coinPurchase'
import { connectAppStore, createFakeAppleProvider } from '@/platform/native/fakeApplePurchases'
import { setPaymentProviders } from '@/platform/payments'
import { storage } from '@/platform/storage'
import { signIn } from '@/testing/signIn'
import { loadCoinProducts, rechargeWithApple } from './coinRecharge'
import { ensureGuestPurchaseIdentity, getGuestBalance, requestProductionLedger } from './guestLedger'
import {
  getPurchaseOwner,
  getPurchaseRecord,
  isPurchaseOwnerCurrent,
  listPurchaseFeedback,
  listPurchaseRecords,
  readSupportAttempt,
  requestPurchaseApi,
  saveSupportAttempt,
  setOwnerLedgerScope,
} from './purchaseOwner'

beforeEach(() => {
  clearSession()
  setPaymentProviders([createFakeAppleProvider(connectAppStore())])
})

const recharge = async () => rechargeWithApple((await loadCoinProducts())[0])

test('two purchases at once make one guest, who keeps the coins and renews the session alone', async () => {
  const [one, other] = await Promise.all([ensureGuestPurchaseIdentity(), ensureGuestPurchaseIdentity()])
  expect([one, guests.records.length]).toEqual([other, 1])
  await recharge()
  expireAccessTokens()
  const send = vi.spyOn(globalThis, 'fetch')
  const balances = await Promise.all([getGuestBalance(), getGuestBalance()])
  expect(balances).toMatchObject([{ balance: 60, totalRecharged: 60 }, { balance: 60 }])
  expect(send.mock.calls.filter(([address]) => String(address).endsWith('/guest/refresh'))).toHaveLength(1)
})

test('a damaged identity is never overwritten', async () => {
  const damaged = { contextId: readerId, appAccountToken: 'x', credential: 'x'.repeat(40) }
  storage.set('apple_iap_guest_auth_v1', damaged)
  await expect(ensureGuestPurchaseIdentity()).rejects.toThrow('原游客购买凭据不完整')
  expect([storage.get('apple_iap_guest_auth_v1'), guests.records]).toEqual([damaged, []])
})

test.each(['guest', 'account'])('an %s uses test purchases apart from real ones', async (kind) => {
  if (kind === 'account') signIn()
  appStore.records.environment = 'Sandbox'
  await recharge()
  const item = { kind: 'BOT_COUNT', resourceId: '7' } as const
  expect(await quoteCoinPurchase(item)).toMatchObject({ balance: 60, canPurchase: true })
  if (kind === 'account') return
  await expect(requestProductionLedger('/member/coin/status')).rejects.toThrow(
    '沙盒测试余额不能用于正式会员或商品',
  )
})

test.each(['guest', 'account'])('what an %s has bought can be read, and asked about once', async (kind) => {
  if (kind === 'account') signIn()
  await recharge()
  const owner = getPurchaseOwner()
  const { records } = await listPurchaseRecords(owner)
  expect(records).toMatchObject([{ kind: 'IAP', amountCoin: 60, originUserId: owner.userId }])
  const { recordId } = records[0]
  expect(await getPurchaseRecord(owner, 'IAP', recordId)).toMatchObject({ productLabel: '60 国学币' })

  const requestId = crypto.randomUUID()
  saveSupportAttempt(owner, 'IAP', recordId, { requestId, state: 'PENDING' })
  const ask = () =>
    requestPurchaseApi(owner, `purchases/IAP/${recordId}/feedback`, {
      method: 'POST',
      body: { requestId, type: 'REFUND', content: '买多了' },
      usesKnownLedger: true,
    })
  expect(await ask()).toEqual(await ask())
  expect((await listPurchaseFeedback(owner)).records).toHaveLength(1)
  expect(readSupportAttempt(owner, 'IAP', recordId)).toEqual({ requestId, state: 'PENDING' })

  purchases.records[0].originUserId = readerId.replace('0b', '1b')
  await expect(listPurchaseRecords(owner)).rejects.toThrow('原订单归属已变化')
  clearSession()
  expect(isPurchaseOwnerCurrent(owner)).toBe(false)
})

test('an account that reads its test purchases takes no answer from the real ledger', () => {
  signIn()
  const owner = getPurchaseOwner(true)
  expect(() => setOwnerLedgerScope(owner, 'PRODUCTION')).toThrow('原购买账本待核')
  expect(setOwnerLedgerScope(owner, 'SANDBOX')).toBe('SANDBOX')
})

test('a damaged note of a request stops the next one', async () => {
  signIn()
  await recharge()
  const owner = getPurchaseOwner()
  const { records } = await listPurchaseRecords(owner)
  saveSupportAttempt(owner, 'IAP', records[0].recordId, { requestId: readerId, state: 'SENT' as 'PENDING' })
  expect(() => readSupportAttempt(owner, 'IAP', records[0].recordId)).toThrow('原售后请求编号待核')
})
