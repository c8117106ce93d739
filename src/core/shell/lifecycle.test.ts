import { clientConfig } from '@server/core/config'
import { trackedBatches } from '@server/core/system'
import { afterEach, expect, test } from 'vitest'
import { navigate } from '@/core/navigation/navigation'
import { getStoredReferrer } from '@/core/session/referral'
import { getAccessToken } from '@/core/session/session'
import { appHidden } from '@/platform/appVisibility'
import { press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import { analytics } from './analytics'

async function leaveApp() {
  appHidden.emit()
  await expect.poll(() => trackedBatches.records.length).toBeGreaterThan(0)
  return trackedBatches.records.flatMap(({ events }) => events)
}
afterEach(() => analytics.flushNow()) // so that no event waits for the next test

test('every navigation is told with the page alone, and credits whoever its address names', async () => {
  clientConfig.records.features.shop_checkout = false
  const stack = await visit('/pkg-notices/index/index')
  await expect(stack.push('/pkg-shop/checkout/index?ref=nobody')).rejects.toThrow('cancelled')
  navigate('/circles/103?ref=friend%E4%B8%80')
  await expect.poll(stack.currentPagePath).toBe('/pkg-circle/circles/detail?id=103&ref=friend%E4%B8%80')
  expect(getStoredReferrer()).toBe('friend一')
  expect(await leaveApp()).toMatchObject([
    {
      action: 'page_view',
      payload: { path: '/pkg-circle/circles/detail' },
      path: '/pkg-notices/index/index',
    },
    { action: 'ref_click', payload: { ref: 'friend一' } },
  ])
})

test('a shared web address opens its page, and its one-time code signs the person in', async () => {
  const stack = await visit('/circles/7?from=chat&handoff=try-me-once&s=station')
  expect(stack.currentPagePath()).toBe('/pkg-circle/circles/detail?id=7&from=chat&s=station')
  await press('登录这个账号')
  await expect.poll(getAccessToken).not.toBe('')
})

test('an address that leads nowhere opens the home page and is told', async () => {
  const stack = await visit('/no/such/page?token=secret')
  expect(stack.currentPagePath()).toBe('/pages/index/index')
  expect(await leaveApp()).toMatchObject([{ action: 'page_not_found', payload: { path: '/no/such/page' } }])
})

test('an error is told without the secrets that its text quotes', async () => {
  const message = 'Bearer abc refused at https://example.com/a?token=abc (again)'
  dispatchEvent(new ErrorEvent('error', { message }))
  expect(await leaveApp()).toMatchObject([
    { action: 'error', payload: { msg: 'Bearer … refused at https://example.com/a (again)', source: 'app' } },
  ])
})
