import { computed, ref } from 'vue'
import { isRefundUnderWay, isSameOffer } from '@/circles/browse/refund'
import { applyCircleRefund, fetchMyCircleRefunds, fetchRefundPreview } from '@/circles/browse/refundApi'
import { useAction } from '@/core/page/useAction'
import { useLoad } from '@/core/page/useLoad'
import { useStoredForm } from '@/core/page/useStoredForm'
import { useTicket } from '@/core/page/useTicket'
import { useAccountChange } from '@/core/session/useAccountChange'
import { toast } from '@/platform/dialogs'

export const exitReasonChoices = ['内容不符合预期', '时间不够用', '误购', '其他']

const asksForManualCheck = (message: string) => message.includes('请由平台人工核对')

/** Nothing is sent for an amount that the member has not seen. */
export function useExit(circleId: string) {
  const step = ref<'guide' | 'apply' | 'submitted'>('guide')
  const reason = useStoredForm(`draft:circle-exit:${circleId}`, { choice: '', text: '' })
  const {
    content: preview,
    isLoading,
    error: refusal,
    reload,
  } = useLoad(() => fetchRefundPreview(circleId), undefined)
  const { busy, run } = useAction()
  const takeTicket = useTicket()
  useAccountChange(() => (step.value = 'guide'))

  function begin(): void {
    step.value = 'apply'
    preview.value = undefined
    void reload()
  }

  function finish(): void {
    Object.assign(reason, { choice: '', text: '' })
    step.value = 'submitted'
  }

  /** It may be, though sending has failed: the answer was lost, or another tab was first. */
  async function isFiled(): Promise<boolean> {
    const refunds = await fetchMyCircleRefunds().catch(() => [])
    return refunds.some((one) => one.circleId === circleId && isRefundUnderWay(one))
  }

  async function send(isValid: () => boolean): Promise<void> {
    const shown = preview.value
    if (!shown) return
    const fresh = await fetchRefundPreview(circleId)
    if (!isValid()) return
    preview.value = fresh
    if (!isSameOffer(shown, fresh)) return toast('退款金额已更新，请确认后重新提交')
    await applyCircleRefund(
      circleId,
      [reason.choice, reason.text.trim()].filter(Boolean).join('：'),
      fresh.actualRefund,
    )
    if (isValid()) finish()
  }

  async function answerFailure(error: Error, isValid: () => boolean): Promise<void> {
    if (error.message.includes('退款金额已变化')) {
      preview.value = await fetchRefundPreview(circleId).catch(() => preview.value)
      return toast('退款金额已变化，请确认后重新提交')
    }
    if (asksForManualCheck(error.message)) {
      preview.value = undefined
      refusal.value = error.message
    } else if ((await isFiled()) && isValid()) finish()
    else throw error
  }

  async function submit(): Promise<void> {
    const isValid = takeTicket()
    await send(isValid).catch((error) => answerFailure(error, isValid))
  }

  return {
    step,
    reason,
    preview,
    isLoading,
    refusal,
    needsManualCheck: computed(() => asksForManualCheck(refusal.value)),
    isSubmitting: computed(() => busy.value !== false),
    begin,
    submit: () => run(submit, { fallback: '提交失败' }),
  }
}
