import type { BoundAccount } from '@/account/security/securityApi'
import { authApi } from '@/auth/authApi'
import { isQqLoginAvailable, requestQqAccessToken } from '@/auth/providers'
import { isFeatureEnabled } from '@/core/config/clientConfig'
import { refreshClientConfig } from '@/core/config/configRefresh'
import { getSignInProviders } from '@/platform/signInProviders'
import { isIosPlatform } from '@/platform/system'

/** How one provider is linked. What rejects does so with the text to show. */
export interface LinkProvider {
  icon: string
  texts: Record<'unavailable' | 'linked' | 'failed', string>
  isAvailable(): Promise<boolean>
  /** Leaves for the provider's own screen, and resolves what proves the person to the server. */
  authorize(): Promise<string>
  link(proof: string, userId: string): Promise<void>
}

async function askForCode(
  ask: () => Promise<string | undefined>,
  unfinished: string,
  empty: string,
): Promise<string> {
  let code: string | undefined
  try {
    code = (await ask())?.trim()
  } catch {
    throw new Error(unfinished)
  }
  if (!code) throw new Error(empty)
  return code
}

async function isWechatAvailable(): Promise<boolean> {
  await refreshClientConfig(true)
  return isFeatureEnabled('client_wechat_app_login', false) && Boolean(getSignInProviders().wechat)
}

export const linkProviders: Record<BoundAccount['provider'], LinkProvider> = {
  wechat: {
    icon: 'message-circle',
    texts: {
      unavailable: '请在微信内或支持微信授权的客户端绑定',
      linked: '微信已绑定，可用于登录当前账号',
      failed: '微信绑定失败，请重试',
    },
    isAvailable: isWechatAvailable,
    async authorize() {
      if (!(await isWechatAvailable())) throw new Error('APP微信授权暂不可用，请稍后重试')
      const ask = () => getSignInProviders().wechat!.requestCode()
      return askForCode(ask, '微信授权未完成，可稍后重试', '未获取到微信授权，请重试')
    },
    async link(code, userId) {
      const { success, message } = await authApi.bindWechat(code, 'app', userId)
      if (!success) throw new Error(message)
    },
  },
  qq: {
    icon: 'message-square',
    texts: {
      unavailable: '请使用已接通 QQ 授权的客户端',
      linked: 'QQ 已绑定，可用于登录当前账号',
      failed: 'QQ 绑定失败，请重试',
    },
    isAvailable: () => isQqLoginAvailable(true),
    authorize: requestQqAccessToken,
    link: authApi.bindQq,
  },
  apple: {
    icon: 'smartphone',
    texts: {
      unavailable: '请使用已接通 Apple 授权的 iOS 客户端',
      linked: 'Apple 已绑定，可用于登录当前账号',
      failed: 'Apple 绑定失败，请重试',
    },
    isAvailable: async () =>
      isIosPlatform() && Boolean(getSignInProviders().apple) && authApi.appleBindingAvailable(),
    authorize() {
      const ask = async () => (await getSignInProviders().apple!.signIn()).authorizationCode
      return askForCode(ask, 'Apple 授权未完成，可稍后重试', '未获取到本次 Apple 授权，请重新授权')
    },
    link: authApi.bindApple,
  },
}
