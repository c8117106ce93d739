import { refuseNext } from '@server/app'
import { practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { clientConfig } from '@server/core/config'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { computed, watchEffect } from 'vue'
import { getCurrentUser, setAccessToken, storeCurrentUser } from '@/core/session/session'
import { refreshAccessToken } from '@/core/session/sessionRenewal'
import { alert } from '@/platform/dialogs'
import { holdAnswer } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import {
  buildClientConfigCacheKey,
  clientConfigRef,
  getClientConfig,
  isClientConfigFresh,
  isFeatureEnabled,
  resetClientConfig,
} from './clientConfig'
import {
  awaitClientConfig,
  refreshClientConfig,
  setClientConfigForeground,
  showMaintenanceNotice,
} from './configRefresh'

vi.mock('@/platform/dialogs')

const day = 24 * 60 * 60 * 1000

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'] })
  clientConfig.records.cacheTtlSeconds = 60
  resetClientConfig()
})
afterEach(() => {
  setClientConfigForeground(false)
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/** How often the configuration is asked for from now on. */
function countRequests() {
  const fetch = vi.spyOn(globalThis, 'fetch')
  return () => fetch.mock.calls.filter(([address]) => String(address).endsWith('/config/client')).length
}

test('everything is closed until the server has answered, and again when it no longer does', async () => {
  setClientConfigForeground(true)
  const offersCheckout = computed(() => isFeatureEnabled('shop_checkout', true))
  expect([offersCheckout.value, isFeatureEnabled('brand_new', true)]).toEqual([false, true])

  await refreshClientConfig()
  expect(offersCheckout.value).toBe(true)
  expect(getClientConfig().operations.client_circle_join).toBe('OPEN')

  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  await vi.advanceTimersByTimeAsync(59_000)
  expect(offersCheckout.value).toBe(true)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(offersCheckout.value).toBe(false)
  expect(getClientConfig()).toMatchObject({
    revision: 'winter-1',
    operations: { client_circle_join: 'UNOPENED' },
  })
  expect(getClientConfig().operations).not.toHaveProperty('client_unheard_of')
})

test('nothing closes while the next answer is on its way, also after a while in the background', async () => {
  await refreshClientConfig()
  const seen = new Set<boolean>()
  onTestFinished(watchEffect(() => seen.add(isFeatureEnabled('shop_checkout')), { flush: 'sync' }))

  setClientConfigForeground(true)
  const held = holdAnswer('GET /config/client')
  vi.advanceTimersByTime(55_000)
  const answer = await held
  vi.advanceTimersByTime(10_000)
  answer()
  await expect.poll(isClientConfigFresh).toBe(true)

  setClientConfigForeground(false)
  vi.advanceTimersByTime(600_000)
  setClientConfigForeground(true)
  await awaitClientConfig()
  expect([...seen]).toEqual([true])
})

test('an old answer is renewed while the app is looked at, and one request serves all', async () => {
  const requests = countRequests()
  await Promise.all([refreshClientConfig(), refreshClientConfig(true), refreshClientConfig()])
  await refreshClientConfig()
  expect(requests()).toBe(1)

  vi.advanceTimersByTime(60_000)
  await refreshClientConfig()
  expect(requests()).toBe(2)

  setClientConfigForeground(true)
  vi.advanceTimersByTime(55_000)
  await expect.poll(requests).toBe(3)
})

test.each([
  [2, 'winter-1'],
  [8, 'builtin-v1'],
  [-1, 'builtin-v1'], // of a clock that was wrong
])('a copy that is %i days old on the device: revision %s, all closed', async (days, revision) => {
  await refreshClientConfig()
  const copy = localStorage.getItem(buildClientConfigCacheKey()) ?? ''
  resetClientConfig() // as when the app is started anew
  vi.setSystemTime(Date.now() + days * day)
  expect(localStorage.getItem(buildClientConfigCacheKey())).toBe(copy)
  expect(getClientConfig().revision).toBe(revision)
  expect(isFeatureEnabled('shop_checkout')).toBe(false)
})

test('an answer for the session before is dropped, and the new one asks for its own', async () => {
  const early = refreshClientConfig()
  clientConfig.records.revision = 'for-somebody'
  setAccessToken('token')
  expect((await early).revision).toBe('builtin-v1')
  await expect.poll(() => clientConfigRef.value.revision).toBe('for-somebody')
})

test('the same person keeps the features through a renewal and a changed profile; another does not', async () => {
  signIn()
  await refreshClientConfig()
  await refreshAccessToken()
  storeCurrentUser({ ...getCurrentUser(), nickname: '半山' })
  expect(isFeatureEnabled('shop_checkout')).toBe(true)
  signIn(practitionerId)
  expect(isFeatureEnabled('shop_checkout')).toBe(false)
  await refreshClientConfig()
})

test('a server that refuses everybody is not asked again and again', async () => {
  const requests = countRequests()
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ code: 401 }, { status: 401 }))
  await refreshClientConfig()
  await new Promise((resolve) => setImmediate(resolve))
  expect(requests()).toBe(1)
})

test('a failure changes nothing while the configuration may still be relied on', async () => {
  await refreshClientConfig()
  refuseNext('GET /config/client', new Refusal('服务器忙', 500, 500))
  await refreshClientConfig(true)
  expect(isFeatureEnabled('shop_checkout')).toBe(true)
  clientConfig.records.schemaVersion = 2
  await refreshClientConfig(true)
  expect(isFeatureEnabled('shop_checkout')).toBe(true)
})

test('maintenance is announced once for each revision', async () => {
  clientConfig.records.maintenance.enabled = true
  const revisions = ['one', 'one', 'two']
  for (const revision of revisions) {
    clientConfig.records.revision = revision
    showMaintenanceNotice(await refreshClientConfig(true))
  }
  expect(alert).toHaveBeenCalledTimes(2)
  expect(alert).toHaveBeenCalledWith(expect.objectContaining({ title: '系统维护提示' }))
})
