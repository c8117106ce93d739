import { computed, type Ref, reactive, ref } from 'vue'
import { isPhone, useSmsCode } from '@/auth/useSmsCode'
import type { PhoneCodeScene } from './securityApi'

/** A code that proves a number: what is typed, and what an `SmsCodeField` needs. A failure is put into `error`. */
export function usePhoneCode(scene: PhoneCodeScene, getPhone: () => string, error: Ref<string>) {
  const { secondsLeft, isSending, sendCode } = useSmsCode(scene)

  async function onRequest() {
    const outcome = await sendCode(getPhone())
    if (outcome) error.value = outcome.success ? '' : outcome.message || '验证码发送失败'
  }

  const isReady = computed(() => isPhone(getPhone()))
  return reactive({ code: ref(''), field: { secondsLeft, isSending, isReady, onRequest } })
}
