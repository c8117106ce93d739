import { refuseNext } from '@server/app'
import { findAccount, merchantId, practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { sentCode } from '@server/base/smsCodes'
import { fireEvent, screen } from '@testing-library/dom'
import { afterEach, expect, test } from 'vitest'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { clearSession, getAccessToken, getCurrentUser, storeCurrentUser } from '@/core/session/session'
import { fakeSignInProviders } from '@/platform/fakeSignInProviders'
import { setSignInProviders } from '@/platform/signInProviders'
import { readStorage, writeStorage } from '@/platform/storage'
import { setPlatform } from '@/platform/system'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import { findFault } from './useSignIn'

afterEach(() => {
  setSignInProviders({})
  setPlatform('android')
})

const agree = () => press(/我已阅读并同意/, 'checkbox')

test('a page that needs a person gets them back after the SMS code', async () => {
  await visit('/pages/index/index')
  writeStorage('login:redirect', '/circles/101')
  navigate('/login')

  await fill('手机号', '138 0000 0001 and more')
  await press('获取验证码')
  await screen.findByRole('button', { name: '60秒后可重新获取验证码' })
  await fill('短信验证码', sentCode('13800000001', 'login')!)
  await press('登录')
  await screen.findByText('请先阅读并同意用户协议和隐私政策')
  expect(getAccessToken()).toBe('')

  await agree()
  await press('登录')
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/detail?id=101')
  expect(getCurrentUser()).toMatchObject({ id: readerId, nickname: '林砚' })
  expect(getCurrentUser()).not.toHaveProperty('phone')
})

test('a wrong password says so and leaves everything as it was', async () => {
  await visit('/pkg-auth/login/index')
  writeStorage('login:redirect', '/circles/101')
  await press('密码登录', 'tab')
  await fill('手机号', '13800000003')
  await fill('登录密码', 'modeng124')
  await agree()
  await press('登录')
  expect((await screen.findByRole('alert')).textContent).toBe('账号或密码错误')
  expect([getAccessToken(), readStorage('login:redirect')]).toEqual(['', '/circles/101'])

  await fill('登录密码', 'modeng123')
  expect(screen.queryByRole('alert')).toBeNull()
  await press('登录')
  await expect.poll(() => getCurrentUser()?.id).toBe(merchantId)
})

const complete = {
  mode: 'phone',
  phone: '13800000001',
  code: '123456',
  password: '',
  isAgreed: true,
} as const

test.each([
  [{ phone: '', code: '', isAgreed: false }, '请输入手机号'],
  [{ phone: '1380000000', code: '' }, '请输入正确的11位手机号'],
  [{ code: '' }, '请输入验证码'],
  [{ code: '12345' }, '请输入6位验证码'],
  [{ mode: 'password' }, '请输入密码'],
  [{ mode: 'password', password: '12345' }, '密码长度不能少于6位'],
  [{ isAgreed: false }, '请先阅读并同意用户协议和隐私政策'],
  [{}, ''],
] as const)('a form with %o says "%s"', (given, fault) => {
  expect(findFault({ ...complete, ...given })).toBe(fault)
})

test('a code that could not be sent can be asked for again at once', async () => {
  await visit('/pkg-auth/login/index')
  await fill('手机号', '13800000001')
  refuseNext('POST /auth/sms/send', new Refusal('发送过于频繁'))
  await press('获取验证码')
  await screen.findByText('发送过于频繁')
  await press('获取验证码')
  await screen.findByRole('button', { name: /秒后可重新获取验证码/ })
})

test('who got no answer to their code can ask for the next one at once', async () => {
  await visit('/pkg-auth/login/index')
  await fill('手机号', '13800000001')
  await agree()
  for (const isLost of [true, false]) {
    await press('获取验证码')
    await expect.poll(() => sentCode('13800000001', 'login')).toBeTruthy()
    await fill('短信验证码', sentCode('13800000001', 'login')!)
    if (isLost) cutRoad('POST /auth/login/sms', 'back')
    await press('登录')
    if (isLost) await screen.findByText(/网络连接失败/)
  }
  await expect.poll(() => getCurrentUser()?.id).toBe(readerId)
})

test.each([
  ['通过 QQ 登录', 'qq'],
  ['使用微信登录', 'wechat'],
  ['通过 Apple 登录', 'apple'],
] as const)('"%s" opens a new account, which starts with the welcome page', async (name, provider) => {
  setPlatform('ios')
  setSignInProviders(fakeSignInProviders)
  await visit('/pkg-auth/login/index')
  await agree()
  await press(new RegExp(name))
  await expect.poll(currentPagePath).toBe('/pkg-auth/welcome/index')
  expect(findAccount(getCurrentUser()!.id!)?.identities).toHaveProperty(provider)
})

test('from the charts, a WeChat that is new is linked after the phone number is proven', async () => {
  setSignInProviders(fakeSignInProviders)
  await visit('/pkg-auth/login/index?paipan=1')
  await agree()
  refuseNext('POST /auth/login/wechat', new Refusal('该微信尚未关联账号'))
  await press('使用微信登录')
  await screen.findByText('首次使用请验证手机号；验证完成后会自动关联微信，下次可快捷进入。')

  await fill('手机号', '13800000001')
  await press('获取验证码')
  await expect.poll(() => sentCode('13800000001', 'login')).toBeTruthy()
  await fill('短信验证码', sentCode('13800000001', 'login')!)
  await press('登录')
  await expect.poll(currentPagePath).toBe('/pages/index/index')
  expect(findAccount(readerId)?.identities.wechat).toBe('fake-wechat-person')
})

test('a QQ authorisation that comes back to another account is dropped', async () => {
  let authorize = (_token: string) => {}
  const requestAccessToken = () => new Promise<string>((resolve) => (authorize = resolve))
  setSignInProviders({ qq: { requestAccessToken } })
  await visit('/pkg-auth/login/index')
  await agree()
  await press('通过 QQ 登录')
  expect(await screen.findByRole('button', { name: '登录中...' })).toBeTruthy()

  const { setAccessToken } = await import('@/core/session/session')
  setAccessToken('of somebody else')
  storeCurrentUser({ id: practitionerId })
  await screen.findByRole('button', { name: '登录' })
  authorize('a-token-of-qq-which-is-late')
  await Promise.resolve()
  expect(getCurrentUser()?.id).toBe(practitionerId)
  clearSession()
})

test('providers that fail say why, and those that are not there are not offered', async () => {
  setPlatform('ios')
  const cancelled = Object.assign(new Error('1001'), { code: 1001 })
  setSignInProviders({ apple: { signIn: () => Promise.reject(cancelled) } })
  await visit('/pkg-auth/login/index')
  await agree()
  await press(/通过 Apple 登录/)
  await screen.findByText('已取消 Apple 登录')
  await press('使用微信登录')
  await screen.findByText('微信授权失败')
  expect(screen.queryByText('通过 QQ 登录')).toBeNull()
})

test('a guest looks around and is not led back later', async () => {
  await visit('/pkg-auth/login/index')
  writeStorage('login:redirect', '/circles/101')
  fireEvent.click(await screen.findByText('暂不登录，先逛逛'))
  await expect.poll(currentPagePath).toBe('/pages/index/index')
  expect(readStorage('login:redirect')).toBeNull()
})
