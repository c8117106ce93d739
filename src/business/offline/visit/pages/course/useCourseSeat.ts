import { computed, ref } from 'vue'
import { offlineApi } from '@/business/offline/offlineApi'
import type { OfflineCourseRegistration } from '@/business/offline/offlineRecords'
import { ticketAddress } from '@/business/offline/visit/links'
import { holdsSeat, isPaid, isTooLateToCancel, tellTooLateToCancel } from '@/business/offline/visit/seats'
import { getCourseDisplayStatus } from '@/business/offline/vocabulary'
import { navigate, useIsOnTop } from '@/core/navigation/navigation'
import { sendAndLook } from '@/core/page/sendAndLook'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'
import { toast, toastSuccess } from '@/platform/dialogs'

/** A course, the person's seat in it, and the two ways to change that. */
export function useCourseSeat(id: string) {
  const content = usePageContent(
    async () => {
      const [course, registration] = await Promise.all([
        offlineApi.getCourse(id),
        offlineApi.getMyRegistration(id).catch(() => undefined),
      ])
      return { course, registration }
    },
    undefined,
    { id, keepOnFailure: true },
  )
  const course = () => content.value!.course
  const hasSeat = computed(() => holdsSeat(content.value?.registration))
  const isConfirming = ref(false)
  const isCancelling = ref(false)
  const { busy, run } = useAction()
  const takeTicket = useTicket()
  const isOnTop = useIsOnTop()

  /** What the server has confirmed stands even if the course cannot be read again. */
  function showSeat(registration: OfflineCourseRegistration | null) {
    if (content.value) content.value = { ...content.value, registration }
  }

  const openTicket = () => navigate(ticketAddress(id))

  function askToRegister() {
    const status = getCourseDisplayStatus(course())
    if (status === 'full') void toast('名额已满')
    isConfirming.value = status === 'enrolling'
  }

  async function register() {
    const done = isPaid(course()) ? '预约成功 · 请到店支付' : '报名成功'
    const isSame = takeTicket()
    const send = () => offlineApi.register(id).then((seat) => isSame() && showSeat(seat))
    const take = () => sendAndLook(send, content.load, () => hasSeat.value)
    const isDone = await run(take, { fallback: '报名失败' })
    if (isDone || hasSeat.value || !isOnTop()) isConfirming.value = false
    if (!isDone) return
    void toastSuccess(done)
    if (isOnTop()) openTicket()
  }

  async function cancel() {
    if (isTooLateToCancel(course())) {
      isCancelling.value = false
      return tellTooLateToCancel()
    }
    // A registration that could not be read is not known to be gone.
    const isGone = () => content.value?.registration === null
    const isSame = takeTicket()
    const send = () => offlineApi.cancelRegistration(id).then(() => isSame() && showSeat(null))
    const giveBack = () => sendAndLook(send, content.load, isGone)
    if ((await run(giveBack, { done: '已取消报名', fallback: '取消失败' })) || isGone())
      isCancelling.value = false
  }

  return { content, hasSeat, busy, isConfirming, isCancelling, askToRegister, register, cancel, openTicket }
}
