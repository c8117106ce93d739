import { computed, reactive, ref, watch } from 'vue'
import type { AccountProfile } from '@/account/profile/account'
import { type PaymentPasswordResult, paymentPasswordApi } from '@/account/security/paymentPasswordApi'
import { usePhoneCode } from '@/account/security/usePhoneCode'
import { isSmsCode } from '@/auth/useSmsCode'

export type PinStep = 'enter_old' | 'enter_new' | 'confirm_new'

/**
 * Sets, changes or resets the payment password. A step with cells goes on by itself at the sixth digit. Whoever has
 * forgotten it is not asked for it.
 */
export function usePaymentPassword({ paymentPasswordSet, phoneFull }: AccountProfile, isForgotten = false) {
  const known = isForgotten ? 'reset' : 'change'
  const way = ref<'set' | 'change' | 'reset'>(paymentPasswordSet ? known : 'set')
  const step = ref<PinStep | 'verify_phone' | 'done'>(way.value === 'change' ? 'enter_old' : 'verify_phone')
  const pins = reactive({ enter_old: '', enter_new: '', confirm_new: '' })
  const phone = ref(phoneFull)
  const error = ref('')
  const isRunning = ref(false)
  const proof = usePhoneCode('RESET_PAY_PWD', () => phone.value, error)

  /** What the cells hold now. */
  const pin = computed({
    get: () => (step.value in pins ? pins[step.value as PinStep] : ''),
    set(digits) {
      pins[step.value as PinStep] = digits
      error.value = ''
    },
  })

  function refuse(message: string) {
    pin.value = ''
    error.value = message
  }

  async function ask(call: Promise<PaymentPasswordResult>, next: typeof step.value, otherwise: string) {
    isRunning.value = true
    const { success, message } = await call
    isRunning.value = false
    if (success) step.value = next
    else refuse(message || otherwise)
  }

  const finalCalls = {
    set: () => paymentPasswordApi.setPaymentPassword(pins.enter_new, proof.code),
    reset: () => paymentPasswordApi.resetPaymentPassword(pins.enter_new, proof.code),
    change: () => paymentPasswordApi.updatePaymentPassword(pins.enter_old, pins.enter_new),
  }

  let mayBeSaved = false

  /** After a lost answer the code is spent, or the old password is gone: a refusal may mean that all is done. */
  async function save(): Promise<PaymentPasswordResult> {
    const result = await finalCalls[way.value]()
    if (result.success) return result
    if (result.isUncertain) mayBeSaved = true
    else if (mayBeSaved) {
      const check = await paymentPasswordApi.verifyPaymentPassword(pins.enter_new)
      if (check.success || check.isUncertain) return check
      mayBeSaved = false
    }
    return result
  }

  async function advancePaymentPasswordStep() {
    if (step.value === 'enter_old')
      await ask(paymentPasswordApi.verifyPaymentPassword(pin.value), 'enter_new', '密码错误，请重试')
    else if (step.value === 'enter_new') step.value = 'confirm_new'
    else if (pin.value !== pins.enter_new) refuse('两次密码不一致，请重新输入')
    else await ask(save(), 'done', '操作失败')
  }

  watch(pin, (digits) => {
    if (digits.length === 6 && !isRunning.value) void advancePaymentPasswordStep()
  })

  /** For a forgotten password, and back from a code that the server has refused. */
  function goToCode() {
    if (isRunning.value) return
    if (way.value === 'change') way.value = 'reset'
    Object.assign(pins, { enter_old: '', enter_new: '', confirm_new: '' })
    error.value = ''
    step.value = 'verify_phone'
  }

  async function requestCode() {
    if (/^1[3-9]\d{9}$/.test(phone.value)) await proof.field.onRequest()
    else if (!proof.field.secondsLeft) error.value = '请输入正确的手机号'
  }

  function leaveCode() {
    error.value = isSmsCode(proof.code) ? '' : '请输入6位验证码'
    if (!error.value) step.value = 'enter_new'
  }

  return reactive({ way, step, pin, phone, proof, error, isRunning, goToCode, requestCode, leaveCode })
}
