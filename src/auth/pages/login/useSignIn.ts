import { onScopeDispose, reactive, ref, watch } from 'vue'
import { authApi, type LoginResult } from '@/auth/authApi'
import { finishLogin, installSession } from '@/auth/finishLogin'
import { requestQqAccessToken, requestWechatCode } from '@/auth/providers'
import { isPhone, isSmsCode } from '@/auth/useSmsCode'
import { failureText } from '@/core/server/apiAnswer'
import { getCurrentUserId, onSessionChange } from '@/core/session/session'
import { toast } from '@/platform/dialogs'
import { getSignInProviders } from '@/platform/signInProviders'

const consentNeeded = '请先阅读并同意用户协议和隐私政策'

const refusalOf = ({ success, message }: LoginResult, otherwise: string) => (!success && message) || otherwise

export interface LoginForm {
  mode: 'phone' | 'password'
  phone: string
  code: string
  password: string
  isAgreed: boolean
}

/** The first rule that the form breaks; empty when it can be sent. */
export function findFault({ mode, phone, code, password, isAgreed }: LoginForm): string {
  if (!phone) return '请输入手机号'
  if (!isPhone(phone)) return '请输入正确的11位手机号'
  if (mode === 'phone') {
    if (!code) return '请输入验证码'
    if (!isSmsCode(code)) return '请输入6位验证码'
  } else {
    if (!password) return '请输入密码'
    if (password.length < 6) return '密码长度不能少于6位'
  }
  return isAgreed ? '' : consentNeeded
}

/**
 * All ways to sign in. They share one busy flag, so that only one of them runs at a time. People who come from the charts
 * get no new account by a provider alone: they are asked for their phone first. `onUnanswered` follows a code that may be
 * used up.
 */
export function useSignIn(isFromCharts: boolean, onUnanswered: () => void) {
  const form = reactive<LoginForm>({ mode: 'phone', phone: '', code: '', password: '', isAgreed: false })
  const isBusy = ref(false)
  const error = ref('')
  let bindsWechatNext = false
  let qqAttempt = 0
  onScopeDispose(() => qqAttempt++)

  async function accept(result: LoginResult, otherwise: string): Promise<void> {
    if (installSession(result)) await finishLogin()
    else error.value = refusalOf(result, otherwise)
  }

  /** The box to tick lies where a toast would cover it: what is said of it stands beside it. */
  function tell(fault: string): void {
    if (fault === consentNeeded) error.value = fault
    else void toast(fault)
  }
  watch(
    () => form.isAgreed,
    () => {
      if (error.value === consentNeeded) error.value = ''
    },
  )

  function mayStart(): boolean {
    if (isBusy.value) return false
    if (!form.isAgreed) tell(consentNeeded)
    return form.isAgreed
  }

  async function run(signIn: () => Promise<unknown>): Promise<void> {
    isBusy.value = true
    error.value = ''
    await signIn()
    isBusy.value = false
  }

  async function submit(): Promise<void> {
    if (isBusy.value) return
    const fault = findFault(form)
    if (fault) return tell(fault)
    await run(async () => {
      const { mode, phone, code, password } = form
      const result = await authApi.login(mode === 'password' ? { phone, password } : { phone, code })
      if (!installSession(result)) {
        error.value = refusalOf(result, '登录失败')
        if (result.isOpen) onUnanswered()
        return
      }
      if (bindsWechatNext) await bindWechat()
      await finishLogin()
    })
  }

  async function bindWechat(): Promise<void> {
    const code = await requestWechatCode().catch(() => '')
    const { success } = code ? await authApi.bindWechat(code, 'app') : { success: false }
    if (!success) void toast('已登录，微信快捷进入可稍后再试')
  }

  async function signInWithWechat(): Promise<void> {
    if (!mayStart()) return
    await run(async () => {
      try {
        const code = await requestWechatCode()
        const result = await authApi.wechatLogin(code, 'app', { createIfMissing: true })
        if (installSession(result)) return await finishLogin()
        if (isFromCharts && /尚未关联|手机号验证/.test(result.message)) {
          bindsWechatNext = true
          form.mode = 'phone'
          error.value = '首次使用请验证手机号；验证完成后会自动关联微信，下次可快捷进入。'
        } else void toast(refusalOf(result, '微信登录失败'))
      } catch (failure) {
        void toast(failureText(failure, '微信登录失败'))
      }
    })
  }

  async function signInWithCarrier(): Promise<void> {
    if (!mayStart()) return
    const { carrier } = getSignInProviders()
    await run(async () => {
      try {
        const { openid, access_token: token } = await authorizeByCarrier()
        if (!openid || !token) throw new Error('未取得手机号授权')
        await accept(await authApi.appPhoneLogin(openid, token), '手机号快捷登录失败')
      } catch (failure) {
        error.value = failureText(failure, '手机号快捷登录失败，请使用验证码登录')
      }
      try {
        carrier?.close()
      } catch {} // it has closed itself
    })
  }

  /** The phone's authorisation leaves the app, so the account may have changed when it comes back. */
  async function signInWithQq(): Promise<void> {
    if (!mayStart()) return
    const attempt = ++qqAttempt
    const userId = getCurrentUserId()
    const isStale = () => attempt !== qqAttempt || getCurrentUserId() !== userId
    const stopListening = onSessionChange(() => {
      if (attempt !== qqAttempt || getCurrentUserId() === userId) return
      qqAttempt++
      isBusy.value = false
    })
    isBusy.value = true
    error.value = ''
    try {
      const token = await requestQqAccessToken()
      if (isStale()) return
      const result = await authApi.qqLogin(token, !isFromCharts)
      if (isStale()) return
      stopListening()
      await accept(result, 'QQ 登录失败')
    } catch (failure) {
      if (!isStale()) error.value = failureText(failure, 'QQ 登录失败')
    } finally {
      stopListening()
      if (attempt === qqAttempt) isBusy.value = false
    }
  }

  async function signInWithApple(): Promise<void> {
    if (!mayStart()) return
    await run(async () => {
      try {
        const { identityToken, fullName } = await askApple()
        if (!identityToken) throw new Error('未获取到 Apple 身份凭证')
        const { familyName, givenName } = fullName ?? {}
        await accept(await authApi.appleLogin({ identityToken, familyName, givenName }), 'Apple 登录失败')
      } catch (failure) {
        error.value = failureText(failure, 'Apple 登录失败')
      }
    })
  }

  return {
    form,
    isBusy,
    error,
    submit,
    signInWithWechat,
    signInWithCarrier,
    signInWithQq,
    signInWithApple,
  }
}

async function authorizeByCarrier() {
  const { carrier } = getSignInProviders()
  if (!carrier) throw new Error('已取消手机号授权')
  try {
    return await carrier.authorize({ privacyCheckboxSize: 24 })
  } catch (failure) {
    throw new Error(failureText(failure, '已取消手机号授权'))
  }
}

async function askApple() {
  const { apple } = getSignInProviders()
  if (!apple) throw new Error('Apple 授权失败')
  try {
    return await apple.signIn()
  } catch (failure) {
    const isCancelled = Number((failure as { code?: unknown }).code) === 1001
    throw new Error(isCancelled ? '已取消 Apple 登录' : failureText(failure, 'Apple 授权失败'))
  }
}
