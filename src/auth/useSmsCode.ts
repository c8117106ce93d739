import { onScopeDispose, ref } from 'vue'
import { authApi, type Outcome, type SmsScene } from './authApi'

export const isPhone = (text: string) => /^\d{11}$/.test(text)
export const isSmsCode = (text: string) => /^\d{6}$/.test(text)

const waitSeconds = 60

/** Sends codes to a phone, at most one a minute. */
export function useSmsCode(scene: SmsScene) {
  const secondsLeft = ref(0)
  const isSending = ref(false)
  let timer: ReturnType<typeof setInterval> | undefined
  let isClosed = false

  function countDown() {
    secondsLeft.value = waitSeconds
    timer = setInterval(() => {
      if (--secondsLeft.value <= 0) clearInterval(timer)
    }, 1000)
  }

  /** Resolves undefined when no code could be asked for. */
  async function sendCode(phone: string): Promise<Outcome | undefined> {
    if (secondsLeft.value || isSending.value || !isPhone(phone)) return undefined
    isSending.value = true
    const outcome = await authApi.sendCode(phone, scene)
    isSending.value = false
    if (outcome.success && !isClosed) countDown()
    return outcome
  }

  onScopeDispose(() => {
    isClosed = true
    clearInterval(timer)
  })

  return { secondsLeft, isSending, sendCode }
}
