import { beforeAll, vi } from 'vitest'
import {
  connectAppStore,
  createFakeAppleProvider,
  createFakeApplePurchases,
} from '@/platform/native/fakeApplePurchases'

/** The server is loaded before the app, and so outlives it. */
beforeAll(() => fetch('/api/v1/coin/tiers'), 60_000)

/** The app as it starts anew on an iPhone, for tests that close it on the way: only what is stored is still there. */
export async function openOnIphone({ hasPlugin = true } = {}) {
  vi.resetModules()
  const { setPlatform } = await import('@/platform/system')
  const { setPaymentProviders } = await import('@/platform/payments')
  const { installAppleIapChannelOverride } = await import('@/payments/apple/channel')
  const { createStoreKit2Adapter } = await import('@/payments/apple/storeKit2Adapter')
  setPlatform('ios')
  const appStore = connectAppStore()
  setPaymentProviders([createFakeAppleProvider(appStore)])
  if (hasPlugin)
    installAppleIapChannelOverride(createStoreKit2Adapter(createFakeApplePurchases(appStore).invoke))
  return {
    ...(await import('@/payments/apple/coinRecharge')),
    ...(await import('@/payments/apple/directClient')),
    ...(await import('@/payments/apple/directPurchase')),
    ...(await import('@/payments/apple/openPurchases')),
    ...(await import('@/payments/apple/purchaser')),
    ...(await import('@/core/session/session')),
    ...(await import('@/platform/storage')),
  }
}
