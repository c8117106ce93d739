import { ref } from 'vue'
import { circleApi } from '@/circles/browse/circleApi'
import { reviewCircleRefund } from '@/circles/browse/refundApi'
import { fetchWaitingRefunds, isWaiting } from '@/circles/manage/reviews'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { toast, toastSuccess } from '@/platform/dialogs'

export type ReviewKind = 'join' | 'refund'

/** Who wants to come into a circle, and who wants to leave it with a refund. Each list fails alone. */
export function useReviews(circleId: string) {
  const options = { id: circleId, needsAccount: true }
  const joins = usePageContent(() => circleApi.fetchJoinRequests(circleId), [], options)
  const refunds = usePageContent(() => fetchWaitingRefunds(circleId), [], options)
  const lists = { join: joins, refund: refunds }
  const { busy: busyId, run } = useAction()
  const refused = ref({ kind: 'join' as ReviewKind, id: '', name: '' })
  const isRefusing = ref(false)

  const decide = (kind: ReviewKind, id: string, send: () => Promise<unknown>, tell: () => unknown) =>
    run(() => send().then(tell), { key: id, fallback: '操作失败', reload: lists[kind].load })

  const approveJoin = (id: string) =>
    decide(
      'join',
      id,
      () => circleApi.reviewJoinRequest(circleId, id, 'approve'),
      () => toastSuccess('已通过'),
    )

  const approveRefund = (id: string) =>
    decide(
      'refund',
      id,
      () => reviewCircleRefund(id, true),
      () => toast('已通过，转平台复核'),
    )

  function askWhy(kind: ReviewKind, { id, userNickname }: { id: string; userNickname: string }) {
    refused.value = { kind, id, name: userNickname }
    isRefusing.value = true
  }

  /** Known only from a list that could be read. */
  function isDecided(kind: ReviewKind, id: string): boolean {
    const { error, isSignedOut } = lists[kind]
    const waiting = kind === 'join' ? joins.value.filter(isWaiting) : refunds.value
    return !error && !isSignedOut && !waiting.some((request) => request.id === id)
  }

  async function refuse(reason: string) {
    const { kind, id } = refused.value
    if (kind === 'refund' && !reason) return toast('拒绝退款需填写理由')
    const send = () =>
      kind === 'join'
        ? circleApi.reviewJoinRequest(circleId, id, 'reject', reason || undefined)
        : reviewCircleRefund(id, false, reason)
    const isSent = await decide(kind, id, send, () => toast('已拒绝'))
    if (isSent || isDecided(kind, id)) isRefusing.value = false
  }

  return { joins, refunds, busyId, refused, isRefusing, approveJoin, approveRefund, askWhy, refuse }
}
