import { getSignInProviders } from '@/platform/signInProviders'
import { getPlatform } from '@/platform/system'
import { authApi } from './authApi'

/** Rejects with the text to show. */
export async function requestWechatCode(): Promise<string> {
  let code: string | undefined
  try {
    code = await getSignInProviders().wechat!.requestCode()
  } catch (failure) {
    throw new Error((getSignInProviders().wechat && (failure as Error).message) || '微信授权失败')
  }
  if (!code?.trim()) throw new Error('未获取到微信授权 code')
  return code.trim()
}

export async function isQqLoginAvailable(forBinding = false): Promise<boolean> {
  const hasProvider = ['ios', 'android'].includes(getPlatform()) && Boolean(getSignInProviders().qq)
  return hasProvider && authApi.qqAuthorizationAvailable(forBinding)
}

/** Rejects with the text to show. */
export async function requestQqAccessToken(): Promise<string> {
  let token: unknown
  try {
    token = await getSignInProviders().qq!.requestAccessToken()
  } catch {
    throw new Error('QQ 授权未完成，可稍后重试')
  }
  if (typeof token !== 'string' || !/^[\w.~-]{16,2048}$/.test(token))
    throw new Error('未获取到本次 QQ 授权，请重新授权')
  return token
}
