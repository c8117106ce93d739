import { computed, ref } from 'vue'
import { useCountdown } from '@/core/page/useCountdown'
import { authApi, type Outcome, type SmsScene } from './authApi'

export const isPhone = (text: string) => /^\d{11}$/.test(text)
export const isSmsCode = (text: string) => /^\d{6}$/.test(text)

const pause = 60_000

/** Sends codes to a phone, at most one a minute. */
export function useSmsCode(scene: SmsScene) {
  const nextSend = ref(0)
  const timeLeft = useCountdown(nextSend)
  const secondsLeft = computed(() => Math.ceil(timeLeft.value / 1000))
  const isSending = ref(false)

  /** Resolves undefined when no code could be asked for. */
  async function sendCode(phone: string): Promise<Outcome | undefined> {
    if (secondsLeft.value || isSending.value || !isPhone(phone)) return undefined
    isSending.value = true
    const outcome = await authApi.sendCode(phone, scene)
    isSending.value = false
    if (outcome.success) nextSend.value = Date.now() + pause
    return outcome
  }

  /** For when a code may be used up and nobody has heard what came of it: the next one can be asked for at once. */
  function endPause(): void {
    nextSend.value = 0
  }

  return { secondsLeft, isSending, sendCode, endPause }
}
