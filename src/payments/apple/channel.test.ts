import { appStore } from '@server/payments/apple/appStore'
import { beforeAll, expect, test, vi } from 'vitest'
import { connectAppStore, createFakeApplePurchases } from '@/platform/native/fakeApplePurchases'

const owner = '5F0C2B8E-6D0E-4A56-9C1B-0B7E5C3A1D2F'
const coins = 'modeng.coins.60'
/** The phone's own provider, which knows a purchase of its own and one that the plugin knows better. */
const provider = {
  id: 'appleiap' as const,
  requestPayment: vi.fn(),
  restoreCompletedTransactions: async () => [{ transactionIdentifier: '1' }],
  finishTransaction: vi.fn(async () => {}),
}

beforeAll(() => fetch('/api/v1/coin/tiers'), 60_000) // the server outlives the app

let plugin: ReturnType<typeof createFakeApplePurchases>

/** As a new process does it at its start. */
async function start() {
  vi.resetModules()
  const { setPaymentProviders } = await import('@/platform/payments')
  const channel = await import('./channel')
  const { createStoreKit2Adapter } = await import('./storeKit2Adapter')
  plugin = createFakeApplePurchases(connectAppStore())
  channel.installAppleIapChannelOverride(createStoreKit2Adapter(plugin.invoke))
  setPaymentProviders([provider])
  return channel
}

test('a purchase is prepared, paid, found again by the next process and finished', async () => {
  const { getApplePaymentChannel, installAppleIapChannelOverride } = await start()
  const channel = await getApplePaymentChannel()
  expect(() => installAppleIapChannelOverride(async (own) => own)).toThrow('不能切换通道')
  expect(await channel.requestProduct!([coins])).toMatchObject([{ price: 6, localizedPrice: '¥6.00' }])

  const operation = await channel.nativePrepare!(coins, owner, { price: 6, currency: 'CNY' })
  const paid = await channel.nativePurchase!(operation, coins, owner)
  expect(paid).toMatchObject({ productIdentifier: coins, vexoStoreKit2: true })

  const again = await (await start()).getApplePaymentChannel()
  const found = await again.restoreCompletedTransactions({ username: owner })
  const { transactionIdentifier } = paid
  expect(found).toMatchObject([
    { transactionIdentifier: '1' },
    { transactionIdentifier, vexoStoreKit2: true },
  ])
  for (const transaction of found) await again.finishTransaction(transaction)
  expect(provider.finishTransaction).toHaveBeenCalledExactlyOnceWith({ transactionIdentifier: '1' })
  expect(await again.restoreCompletedTransactions({ username: owner })).toHaveLength(1)
})

test.each([
  ['USER_CANCELLED', '已取消支付', true],
  ['NOT_STARTED', '本次未开始支付', false],
  ['PENDING', '请勿重复支付', false],
  ['PAID', '原生记录与原购买不一致', undefined],
])('%s: %s', async (outcome, message, appleIapCancelled) => {
  const channel = await (await start()).getApplePaymentChannel()
  appStore.records.outcome = outcome
  const operation = await channel.nativePrepare!(coins, owner, { price: 6, currency: 'CNY' })
  const failure = await channel.nativePurchase!(operation, coins, owner).catch((error) => error)
  expect(failure.message).toContain(message)
  expect(failure.appleIapCancelled).toBe(appleIapCancelled)
})

test('a plugin of another protocol is refused, and asked again the next time', async () => {
  const { getApplePaymentChannel } = await start()
  plugin.state.capability.protocol = 2
  await expect(getApplePaymentChannel()).rejects.toThrow('请核对当前苹果安装包')
  plugin.state.capability.protocol = 1
  expect((await getApplePaymentChannel()).nativePurchase).toBeDefined()
})

test.each([
  ['requestPayment:fail Payment_appleiap:User Cancelled.', '已取消支付', true],
  ['用户取消支付！', '已取消支付', true],
  ['cancelled by user', 'Apple 支付结果待核对，请勿重复支付', false],
  ['timeout', 'Apple 支付结果待核对，请勿重复支付', false],
])('on a phone without the plugin "%s" reads: %s', async (errMsg, message, isCancelled) => {
  const { requestApplePayment, isApplePaymentCancelled } = await start()
  plugin.state.capability.status = 'UNSUPPORTED'
  provider.requestPayment.mockRejectedValueOnce({ errMsg })
  const failure = await requestApplePayment(coins, owner).catch((error) => error)
  expect([failure.message, isApplePaymentCancelled(failure)]).toEqual([message, isCancelled])
})

test('product and currency are read from whatever names a phone gives them', async () => {
  const { appleIapChannel, cleanAppleErrorText } = await start()
  const { transactionProductId, currencyFromLocale } = appleIapChannel
  expect(transactionProductId({ payment: { productid: coins } })).toBe(coins)
  expect(transactionProductId({}, 'other')).toBe('other')
  expect(['zh_CN@currency = cny', 'currency=CNYX', undefined].map(currencyFromLocale)).toEqual([
    'CNY',
    undefined,
    undefined,
  ])
  expect(cleanAppleErrorText({}, '无法获取商品')).toBe('无法获取商品')
})
