import { expect, test, vi } from 'vitest'
import { createFakeApplePurchases } from '@/platform/native/fakeApplePurchases'
import type { PaymentProvider } from '@/platform/payments'

const owner = '5F0C2B8E-6D0E-4A56-9C1B-0B7E5C3A1D2F'
/** The phone's own provider, which knows a purchase of its own and one that the plugin knows better. */
const provider = {
  id: 'appleiap',
  requestProduct: async () => [],
  restoreCompletedTransactions: async () => [{ transactionIdentifier: '1' }],
  finishTransaction: vi.fn(async () => {}),
} satisfies PaymentProvider

let plugin: ReturnType<typeof createFakeApplePurchases>

/** As a new process does it at its start. */
async function start() {
  vi.resetModules()
  const { setPaymentProviders } = await import('@/platform/payments')
  const { getApplePaymentChannel, installAppleIapChannelOverride } = await import('./appleChannel')
  const { createStoreKit2Adapter } = await import('./storeKit2Adapter')
  plugin = createFakeApplePurchases()
  installAppleIapChannelOverride(createStoreKit2Adapter(plugin.invoke))
  setPaymentProviders([provider])
  return { getApplePaymentChannel, installAppleIapChannelOverride }
}

test('a purchase is prepared, paid, found again by the next process and finished', async () => {
  const { getApplePaymentChannel, installAppleIapChannelOverride } = await start()
  const channel = await getApplePaymentChannel()
  expect(() => installAppleIapChannelOverride(async (own) => own)).toThrow('不能切换通道')
  expect(await channel.requestProduct(['coins.60'])).toMatchObject([{ price: 6, localizedPrice: '¥6.00' }])

  const operation = await channel.nativePrepare!('coins.60', owner, { price: 6, currency: 'CNY' })
  const paid = await channel.nativePurchase!(operation, 'coins.60', owner)
  expect(paid).toMatchObject({ productIdentifier: 'coins.60', vexoStoreKit2: true })

  const again = await (await start()).getApplePaymentChannel()
  const found = await again.restoreCompletedTransactions({ username: owner })
  expect(found).toEqual([{ transactionIdentifier: '1' }, paid])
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
  plugin.state.outcome = outcome
  const operation = await channel.nativePrepare!('coins.60', owner, { price: 6, currency: 'CNY' })
  const failure = await channel.nativePurchase!(operation, 'coins.60', owner).catch((error) => error)
  expect(failure.message).toContain(message)
  expect(failure.appleIapCancelled).toBe(appleIapCancelled)
})

test('a plugin of another protocol is refused, and asked again the next time', async () => {
  const { getApplePaymentChannel } = await start()
  plugin.state.protocol = 2
  await expect(getApplePaymentChannel()).rejects.toThrow('请核对当前苹果安装包')
  plugin.state.protocol = 1
  expect((await getApplePaymentChannel()).nativePurchase).toBeDefined()
})
