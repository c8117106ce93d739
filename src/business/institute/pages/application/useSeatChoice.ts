import { computed, reactive, ref } from 'vue'
import { instituteApi } from '@/business/institute/instituteApi'
import type { SeatEligibility, SeatType } from '@/business/institute/records'
import { useTicket } from '@/core/page/useTicket'
import { getAccessToken } from '@/core/session/session'
import { goToLogin } from '@/core/session/signIn'
import { useAccountChange } from '@/core/session/useAccountChange'
import { confirm } from '@/platform/dialogs'

type SelfCheck =
  | { state: 'checking' }
  | { state: 'failed'; error: string }
  /** The server has no self-check, and checks the application itself. */
  | { state: 'notOpen' }
  | { state: 'answered'; result: SeatEligibility | null }

export type SeatChoice = ReturnType<typeof useSeatChoice>

/** The chosen seat, and whether the person meets its thresholds. An answer counts only for the seat that is chosen. */
export function useSeatChoice() {
  const seat = ref<SeatType>()
  const check = ref<SelfCheck>()
  const takeTicket = useTicket()

  async function runCheck() {
    if (!seat.value) return
    const isValid = takeTicket()
    check.value = { state: 'checking' }
    const outcome = await instituteApi.checkEligibility(seat.value).then(
      (result): SelfCheck => ({ state: 'answered', result }),
      ({ message }: Error): SelfCheck =>
        /404|Cannot GET/i.test(message)
          ? { state: 'notOpen' }
          : { state: 'failed', error: message || '自检失败' },
    )
    if (isValid()) check.value = outcome
  }

  async function choose(chosen: SeatType) {
    if (!getAccessToken()) return askToSignIn()
    if (chosen === seat.value) return
    seat.value = chosen
    await runCheck()
  }

  const result = computed(() => (check.value?.state === 'answered' ? check.value.result : null))
  const missed = computed(() => result.value?.checks?.filter(({ pass }) => !pass).length ?? 0)
  const mayGoOn = computed(() => check.value?.state === 'notOpen' || result.value?.eligible === true)
  const forwardLabel = computed(() => {
    if (!seat.value) return '请先选择席位'
    if (check.value?.state === 'checking') return '门槛核对中…'
    return result.value && !result.value.eligible ? `还差 ${missed.value} 项门槛` : '下一步：选择成员身份'
  })

  useAccountChange(() => {
    seat.value = undefined
    check.value = undefined
  })

  return reactive({ seat, check, result, missed, mayGoOn, forwardLabel, choose, runCheck })
}

async function askToSignIn() {
  const isWilling = await confirm({
    title: '登录后继续申请',
    message: '席位自检需要读取你的平台成长数据。登录后可继续选择席位，当前不会产生扣款。',
    confirmText: '去登录',
    cancelText: '稍后再说',
  })
  if (isWilling) goToLogin()
}
