import { computed, ref } from 'vue'
import type { RefundRecord } from '@/circles/browse/refund'
import {
  fetchOwnerPendingRefunds,
  fetchOwnerReviewedRefunds,
  reviewCircleRefund,
} from '@/circles/browse/refundApi'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { usePagedList } from '@/core/page/usePagedList'
import { useAccountChange } from '@/core/session/useAccountChange'
import { toast, toastSuccess } from '@/platform/dialogs'
import { onPageShow } from '@/platform/pageStack/hooks'
import { refundProgressState } from './exitApplication'

const without = (records: RefundRecord[], others: RefundRecord[]) =>
  records.filter(({ id }) => !others.some((other) => other.id === id))

export function useExitRequests() {
  const received = usePageContent(fetchOwnerPendingRefunds, [], { needsAccount: true, keepOnFailure: true })
  const reviewed = usePagedList<RefundRecord>({
    needsAccount: true,
    idOf: ({ id }) => id,
    fetcher: async ({ page, pageSize }) => ({
      items: await fetchOwnerReviewedRefunds(pageSize, (page - 1) * pageSize),
    }),
  })
  onPageShow(() => reviewed.update())

  /** What was decided here shows at once, before the server lists it. */
  const decided = ref<RefundRecord[]>([])
  useAccountChange(() => (decided.value = []))

  const pending = computed(() =>
    without(received.value, decided.value).filter((one) => refundProgressState(one) === 'owner_reviewing'),
  )
  const processed = computed(() => [...without(decided.value, reviewed.list.value), ...reviewed.list.value])

  const { busy, run } = useAction()

  async function decide(refund: RefundRecord, approve: boolean, reason?: string): Promise<boolean> {
    const isDone = await run(() => reviewCircleRefund(refund.id, approve, reason), {
      key: refund.id,
      fallback: '操作失败，请重试',
      reload: () => Promise.all([received.load(), reviewed.revalidate()]),
    })
    if (!isDone) return false
    const verdict: Partial<RefundRecord> = approve
      ? { ownerStatus: 'approved' }
      : { ownerStatus: 'rejected', ownerRejectReason: reason || '圈主未通过退出申请' }
    decided.value.unshift({ ...refund, ...verdict })
    void (approve ? toastSuccess('已同意退出') : toast('已驳回申请'))
    return true
  }

  return { received, reviewed, pending, processed, busy, decide }
}
