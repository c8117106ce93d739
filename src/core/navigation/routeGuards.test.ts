/*
 * Switches features in the server's `clientConfig` and checks that closed pages stay shut: when
 * navigated to, at launch, and while one is open. The app judges by the config it has fetched, so
 * a changed flag counts only after a refresh. What it has fetched is reset before each test.
 */
import { clientConfig } from '@server/core/config'
import { beforeEach, expect, test, vi } from 'vitest'
import { resetClientConfig } from '@/core/config/clientConfig'
import { refreshClientConfig } from '@/core/config/configRefresh'
import { toast } from '@/platform/dialogs'
import { visit } from '@/testing/visit'
import { currentPagePath, navigate } from './navigation'
import { guardCurrentPage, installRouteGuards } from './routeGuards'

vi.mock('@/platform/dialogs')
beforeEach(resetClientConfig)

test('a closed page does not open, whichever way it is asked for', async () => {
  clientConfig.records.features.shop_checkout = false
  const stack = await visit('/pages/index/index')
  installRouteGuards()
  await refreshClientConfig(true)
  navigate('/checkout')
  expect(toast).toHaveBeenLastCalledWith('当前功能暂不开放，请稍后重试')
  // Pushing on the stack itself skips the gate in `navigate`, so here the interceptor refuses,
  // with its own shorter text.
  await expect(stack.push('/pkg-shop/checkout/index')).rejects.toThrow('cancelled')
  expect(toast).toHaveBeenLastCalledWith('当前功能暂不开放')
  await stack.push('/pkg-shop/cart/sku')
  expect(currentPagePath()).toBe('/pkg-shop/cart/sku')
})

test.each([
  [false, '/pages/index/index'],
  [true, '/pkg-merchant/apply/index?from=qr'],
])('the app opened on a page that is on offer: %s', async (isOffered, page) => {
  clientConfig.records.features.merchant_onboarding = isOffered
  await visit('/pkg-merchant/apply/index?from=qr')
  // The offered page is the one opened, so without this pause the poll could pass before a late
  // relaunch shows.
  await new Promise((resolve) => setTimeout(resolve, 100))
  await expect.poll(currentPagePath).toBe(page)
})

test('who is on a live page when live closes is taken home', async () => {
  await visit('/pkg-live/plaza/index')
  await refreshClientConfig(true)
  // While the module is open, the guard must leave the page alone.
  await guardCurrentPage()
  expect(currentPagePath()).toBe('/pkg-live/plaza/index')

  clientConfig.records.features.client_live_module = false
  await refreshClientConfig(true)
  await guardCurrentPage()
  expect(toast).toHaveBeenLastCalledWith('该板块暂未开放')
  expect(currentPagePath()).toBe('/pages/index/index')
})
