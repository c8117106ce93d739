import { app } from '@server/app'
import { expect, onTestFinished, test, vi } from 'vitest'
import { rememberReferrer } from '@/core/session/referral'
import { fakeSignInProviders } from '@/platform/fakeSignInProviders'
import { setSignInProviders } from '@/platform/signInProviders'
import { authApi } from './authApi'

/** Has the server answer this, and hands out what it was asked. */
function answer(data: unknown) {
  const asked = vi.fn()
  const server = vi.spyOn(app, 'request')
  onTestFinished(() => server.mockRestore())
  server.mockImplementation(async (address, options) => {
    asked(String(address).replace(/.*\/v1/, ''), JSON.parse(String(options?.body ?? 'null')))
    return Response.json({ code: 200, message: 'success', data })
  })
  return asked
}

test.each([
  [{ token: 'a' }, { success: true, data: { token: 'a', refreshToken: '', user: { token: 'a' } } }],
  [
    { accessToken: 'a', token: 'b', refreshToken: 'c', user: { id: '1' } },
    { success: true, data: { token: 'a', refreshToken: 'c', user: { id: '1', token: 'a' } } },
  ],
  [{}, { success: true, data: { token: '' } }],
  [null, { success: false, message: '响应数据为空' }],
])('the answer %o signs in as %o', async (data, result) => {
  answer(data)
  expect(await authApi.login({ phone: '1', code: '2' })).toMatchObject(result)
})

test('a request holds only what is known, and the referrer only where somebody may be new', async () => {
  const asked = answer({})
  await authApi.wechatLogin('code', 'app', { createIfMissing: true })
  expect(asked).toHaveBeenLastCalledWith('/auth/login/wechat', {
    code: 'code',
    loginType: 'app',
    createIfMissing: true,
  })
  rememberReferrer('station-7')
  await authApi.login({ phone: '1', password: '', code: '2' })
  expect(asked).toHaveBeenLastCalledWith('/auth/login/sms', {
    phone: '1',
    code: '2',
    referrerCode: 'station-7',
  })
  await authApi.login({ phone: '1', password: '3' })
  expect(asked).toHaveBeenLastCalledWith('/auth/login/phone', { phone: '1', password: '3' })
})

test('only a plain yes makes QQ available, and an unsent code has no text of success', async () => {
  for (const available of ['true', 1, undefined]) {
    answer({ available })
    expect(await authApi.qqAuthorizationAvailable()).toBe(false)
  }
  answer({ ok: false })
  expect(await authApi.sendCode('1', 'login')).toEqual({ success: false, message: '' })
})

test('the phone number of the SIM card signs in through the cloud', async () => {
  expect((await authApi.appPhoneLogin('id', '13900000001')).message).toBe('快捷登录服务尚未就绪')

  setSignInProviders(fakeSignInProviders)
  const result = await authApi.appPhoneLogin('id', '13900000001')
  expect(result.data?.user).toMatchObject({ phone: '13900000001' })
  expect(await authApi.appPhoneLogin('id', 'unknown')).toEqual({
    success: false,
    message: '本机号码认证失败',
  })

  const callFunction = async () => ({ result: { code: '0', data: { token: 'a' } } })
  setSignInProviders({ cloud: { init: () => ({ callFunction }) } })
  expect((await authApi.appPhoneLogin('id', '1')).message).toBe('手机号快捷登录失败')
  setSignInProviders({})
})
