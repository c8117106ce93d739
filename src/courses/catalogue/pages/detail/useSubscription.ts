import { reactive, ref } from 'vue'
import { useAction } from '@/core/page/useAction'
import { useTicket } from '@/core/page/useTicket'
import type { CourseEnrollmentState } from '@/courses/catalogue/course'
import { courseApi } from '@/courses/catalogue/courseApi'
import { createPurchaseOrder } from '@/payments/createPurchaseOrder'
import { toast } from '@/platform/dialogs'
import { onPageShow } from '@/platform/pageStack/hooks'

/** Whether a free course is among the person's own, and the way to put it there. */
export function useSubscription(courseId: string, isFree: () => boolean) {
  const state = ref<CourseEnrollmentState | 'checking'>('checking')
  const takeTicket = useTicket()
  const { busy, run } = useAction()

  async function check(): Promise<void> {
    if (!isFree()) return
    const isValid = takeTicket()
    state.value = 'checking'
    const answer = await courseApi.getEnrollmentState(courseId)
    if (isValid()) state.value = answer
  }

  async function order(): Promise<void> {
    try {
      await createPurchaseOrder({ type: 'COURSE', targetId: courseId, amount: 1 })
      void toast('已订阅，可在「我的课程」查看')
    } catch (failure) {
      if (!/已购买|无需重复/.test((failure as Error).message)) throw failure
    }
    takeTicket()
    state.value = 'enrolled'
  }

  void check()
  onPageShow(check)

  return reactive({ state, busy, check, subscribe: () => run(order) })
}
