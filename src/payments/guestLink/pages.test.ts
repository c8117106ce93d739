import { findAccount, readerId } from '@server/base/accounts'
import { guests } from '@server/payments/apple/buyers'
import { getCoins } from '@server/payments/coins'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { loadCoinProducts, rechargeWithApple } from '@/payments/apple/coinRecharge'
import { fakeSignInProviders } from '@/platform/fakeSignInProviders'
import { connectAppStore, createFakeAppleProvider } from '@/platform/native/fakeApplePurchases'
import { setPaymentProviders } from '@/platform/payments'
import { setSignInProviders } from '@/platform/signInProviders'
import { setPlatform } from '@/platform/system'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

beforeEach(async () => {
  clearSession()
  setPlatform('ios')
  setPaymentProviders([createFakeAppleProvider(connectAppStore())])
  setSignInProviders(fakeSignInProviders)
  await rechargeWithApple((await loadCoinProducts())[0])
})

test('a guest signs in on the way, and moves 60 coins to their account', async () => {
  await visit('/pages/profile/index')
  await press('自愿绑定到已有墨灯账号')
  await press('登录已有账号后继续')
  await expect.poll(currentPagePath).toBe('/pkg-auth/login/index')
  signIn()
  await visit(JSON.parse(localStorage.getItem('login:redirect')!))
  await screen.findByText('原国学币余额：60')
  await press(/我已核对源账号/, 'checkbox')
  await press('确认绑定到此账号')
  await screen.findByText('已接续国学币：60；积分：0')
  expect(getCoins(readerId)).toBe(160)
})

test('a guest adds Apple sign-in to what they own', async () => {
  await visit('/pages/profile/index')
  await press('自愿绑定 Apple 登录，保留原购买账号')
  const [{ contextId }] = guests.records
  await screen.findByText(contextId)
  await press(/我确认将本次 Apple 登录身份/, 'checkbox')
  await press('确认并使用 Apple 授权')
  await screen.findByText(/已为上方同一游客账号添加 Apple 登录方式/)
  expect(findAccount(contextId)?.identities.apple).toBeDefined()
})

test('who is signed in has no guest to bind', async () => {
  signIn()
  await visit('/pkg-auth/guest-apple-bind/index')
  await screen.findByText('请返回原生产游客购买身份查看；本页不能凭编号找回账号')
  expect(screen.queryByRole('checkbox')).toBeNull()
})
