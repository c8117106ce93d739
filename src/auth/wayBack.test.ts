import { refuseNext } from '@server/app'
import { expireAccessTokens, newcomerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { clientConfig } from '@server/core/config'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { isClientConfigFresh } from '@/core/config/clientConfig'
import { refreshClientConfig } from '@/core/config/configRefresh'
import { currentPagePath, navigate, relaunchPage } from '@/core/navigation/navigation'
import { wait } from '@/core/page/wait'
import { clearSession, getCurrentUserId } from '@/core/session/session'
import { redirectToLogin } from '@/core/session/signIn'
import { writeStorage } from '@/platform/storage'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { launch } from '@/testing/visit'
import { authApi } from './authApi'
import { finishLogin, installSession } from './finishLogin'

/** A page behind a switch. */
const checkout = '/pkg-shop/checkout/index?productId=5001&quantity=1&skuId=5001-2'

const busy = new Refusal('服务繁忙', 503, 503)

beforeEach(async () => {
  clearSession()
  await refreshClientConfig() // so that no call of the test before is under way
  const send = globalThis.fetch
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    if (String(address).endsWith('/config/client')) await wait(150)
    return send(address, options)
  })
})

async function expectToStayOn(address: string): Promise<void> {
  await expect.poll(isClientConfigFresh).toBe(true)
  await wait(200)
  await expect.poll(currentPagePath).toBe(address)
}

test.each([
  [true, checkout],
  [false, '/pages/index/index'],
])('the way back from signing in waits to hear whether the page is open: %s', async (isOpen, page) => {
  clientConfig.records.features.shop_checkout = isOpen
  await launch('/pkg-auth/login/index')
  writeStorage('login:redirect', checkout)
  installSession(await authApi.login({ phone: '13800000001', password: 'modeng123' }))
  await finishLogin()
  expect(currentPagePath()).toBe(page)
})

test.each([
  ['its token has expired', expireAccessTokens],
  ['the server fails once', () => refuseNext('GET /config/client', busy)],
])('the app opened on such a page stays there although %s', async (_, mishap) => {
  signIn()
  mishap()
  const stack = await launch(checkout)
  await expectToStayOn(checkout)
  await expect.poll(() => stack.loading.value).toBe(false) // the home page is not on its way either
  expect(currentPagePath()).toBe(checkout)
})

test('a link that signs in and leads to such a page ends there', async () => {
  await launch(`${checkout}&handoff=try-me-once`)
  await press('登录这个账号')
  await screen.findByRole('button', { name: '提交订单' })
  await expectToStayOn(checkout)
})

test('a link that signs in leads back from the sign-in page that its page has opened meanwhile', async () => {
  const send = vi.mocked(fetch).getMockImplementation()!
  vi.mocked(fetch).mockImplementation(async (address, options) => {
    if (String(address).endsWith('/handoff/exchange')) redirectToLogin()
    return send(address, options)
  })
  await launch('/pkg-help/index/index?handoff=try-me-once')
  await press('登录这个账号')
  await expect.poll(getCurrentUserId).not.toBe('')
  await expectToStayOn('/pkg-help/index/index')
})

test('a link waits for the answer too, but does not fetch back whoever has gone on', async () => {
  await launch('/pkg-auth/register/index')
  signIn()
  await relaunchPage(checkout)
  expect(currentPagePath()).toBe(checkout)

  await relaunchPage('/pkg-auth/register/index')
  signIn(newcomerId)
  navigate(checkout)
  await relaunchPage('/pkg-auth/register/index?elsewhere')
  await expectToStayOn('/pkg-auth/register/index?elsewhere')
})

test('a newcomer whose interests cannot be saved may skip them', async () => {
  signIn(newcomerId)
  await launch('/pkg-auth/interests-guide/index')
  writeStorage('login:redirect', checkout)
  refuseNext('PUT /users/profile', busy)
  await press(/经典研读/, 'checkbox')
  await press(/开启我的国学之旅/)
  await screen.findByText('服务繁忙')

  refuseNext('PUT /users/profile', busy)
  await press('跳过兴趣选择')
  await expect.poll(currentPagePath).toBe(checkout)
})
