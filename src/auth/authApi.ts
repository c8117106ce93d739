import { oneTapSpaceId, wechatClientKey } from '@/core/config/buildSettings'
import { isRefusal, type RequestError } from '@/core/server/apiAnswer'
import { getJson, postJson } from '@/core/server/requestClient'
import { getStoredReferrer } from '@/core/session/referral'
import type { SessionUser } from '@/core/session/session'
import { getSignInProviders } from '@/platform/signInProviders'

export interface LoginData {
  /** Empty when the server let the person in without one; then nobody is signed in. */
  token: string
  refreshToken: string
  user: SessionUser
}

export interface LoginResult {
  success: boolean
  /** On failure, the text to show. */
  message: string
  /** The server has not said no: it may have been done all the same. */
  isOpen?: boolean
  /** Of a failure; none when the answer was lost. */
  status?: number
  data?: LoginData
}

export type Outcome = Omit<LoginResult, 'data'>

/** What an SMS code is for. */
export type SmsScene = 'login' | 'register' | 'reset' | (string & {})

interface SignInAnswer {
  accessToken?: string
  token?: string
  refreshToken?: string
  user?: SessionUser
}

function toLoginResult(answer: SignInAnswer | null | undefined): LoginResult {
  if (!answer) return { success: false, message: '响应数据为空' }
  const token = answer.accessToken || answer.token || ''
  return {
    success: true,
    message: 'ok',
    data: { token, refreshToken: answer.refreshToken || '', user: { ...answer.user, token } },
  }
}

const failed = (failure: unknown, otherwise: string): Outcome => ({
  success: false,
  message: (failure as Error | undefined)?.message || otherwise,
  isOpen: !isRefusal(failure),
  status: (failure as RequestError | undefined)?.status,
})

async function signIn(path: string, body: object, otherwise: string): Promise<LoginResult> {
  try {
    return toLoginResult(await postJson<SignInAnswer | null>(path, body))
  } catch (failure) {
    return failed(failure, otherwise)
  }
}

async function attempt(path: string, body: object, done: string, otherwise: string): Promise<Outcome> {
  try {
    await postJson(path, body)
    return { success: true, message: done }
  } catch (failure) {
    return failed(failure, otherwise)
  }
}

const isAvailable = async (path: string) =>
  (await getJson<{ available?: unknown } | null>(path))?.available === true

/** Undefined stays out of the JSON. */
const wechatClient = wechatClientKey || undefined

export const authApi = {
  async sendCode(phone: string, scene: SmsScene): Promise<Outcome> {
    try {
      const answer = await postJson<{ ok?: unknown; message?: string } | null>('/auth/sms/send', {
        phone,
        scene,
      })
      const isSent = Boolean(answer?.ok)
      return { success: isSent, message: answer?.message || (isSent ? '验证码已发送' : '') }
    } catch (failure) {
      return failed(failure, '发送失败')
    }
  },

  /** By password when there is one, else by the SMS code. */
  login: ({ phone, password, code }: { phone: string; password?: string; code?: string }) =>
    password
      ? signIn('/auth/login/phone', { phone, password }, '登录失败')
      : signIn('/auth/login/sms', { phone, code, referrerCode: getStoredReferrer() }, '登录失败'),

  wechatLogin: (code: string, loginType = 'miniprogram', options: { createIfMissing?: boolean } = {}) =>
    signIn(
      '/auth/login/wechat',
      {
        code,
        loginType,
        clientKey: wechatClient,
        createIfMissing: options.createIfMissing,
        referrerCode: getStoredReferrer(),
      },
      '微信登录失败',
    ),

  qqLogin: (accessToken: string, createIfMissing = true) =>
    signIn(
      '/auth/login/qq',
      { accessToken, createIfMissing, referrerCode: getStoredReferrer() },
      'QQ 登录失败',
    ),

  appleLogin: (identity: { identityToken: string; familyName?: string; givenName?: string }) =>
    signIn('/auth/login/apple', { ...identity, referrerCode: getStoredReferrer() }, 'Apple 登录失败'),

  /** The carrier's token becomes a session in a cloud function of ours, not at the server. */
  async appPhoneLogin(openid: string, accessToken: string): Promise<LoginResult> {
    const otherwise = '手机号快捷登录失败'
    try {
      const space = { provider: 'tencent', spaceId: oneTapSpaceId }
      const cloud = getSignInProviders().cloud?.init?.(space)
      if (!cloud?.callFunction) return { success: false, message: '快捷登录服务尚未就绪' }
      const { result } = await cloud.callFunction({
        name: 'vexo-univerify-login',
        data: { openid, access_token: accessToken, referrerCode: getStoredReferrer() },
      })
      const { code, message, data } = Object(result) as {
        code?: unknown
        message?: string
        data?: SignInAnswer
      }
      return code === 0 ? toLoginResult(data) : { success: false, message: message || otherwise }
    } catch (failure) {
      return failed(failure, otherwise)
    }
  },

  miniPhoneLogin: (wxCode: string, phoneCode: string) =>
    signIn(
      '/auth/login/mini-phone',
      { wxCode, phoneCode, clientKey: wechatClient, referrerCode: getStoredReferrer() },
      '手机号快捷登录失败',
    ),

  register: (form: { phone: string; code: string; password: string; nickname: string }) =>
    signIn('/auth/register/phone', { ...form, referrerCode: getStoredReferrer() }, '注册失败'),

  resetPassword: (form: { phone: string; code: string; password: string }) =>
    attempt('/auth/reset-password', form, '密码重置成功', '重置失败'),

  bindWechat: (code: string, loginType = 'miniprogram', expectedUserId?: string) =>
    attempt(
      '/auth/bind/wechat',
      { code, loginType, clientKey: wechatClient, expectedUserId },
      '微信账号已关联',
      '微信账号关联失败',
    ),

  // These four reject with the error of the request client.
  qqAuthorizationAvailable: (forBinding = false) =>
    isAvailable(forBinding ? '/auth/bind/qq/availability' : '/auth/login/qq/availability'),

  appleBindingAvailable: () => isAvailable('/auth/bind/apple/availability'),

  async bindQq(accessToken: string, expectedUserId: string): Promise<void> {
    await postJson('/auth/bind/qq', { accessToken, expectedUserId })
  },

  async bindApple(authorizationCode: string, expectedUserId: string): Promise<void> {
    await postJson('/auth/bind/apple', { authorizationCode, expectedUserId })
  },
}
