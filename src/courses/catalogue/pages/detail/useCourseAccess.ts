import { computed, onScopeDispose, reactive, ref, shallowRef } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import {
  getAccountReference,
  getLedgerScope,
  getPurchaseIdentityKey,
} from '@/core/purchaseIdentity/identities'
import { getAccountRevision, getCurrentUserId, onSessionChange } from '@/core/session/session'
import type { CourseAccessState } from '@/courses/catalogue/course'
import { courseApi } from '@/courses/catalogue/courseApi'
import { onPageShow } from '@/platform/pageStack/hooks'

/** Guests and test buyers see no marks of progress. */
function hasOwnProgress(): boolean {
  const userId = getCurrentUserId()
  return userId !== '' && getLedgerScope() === 'PRODUCTION' && getAccountReference() === userId
}

const readAsker = () => `${getAccountRevision()}:${getPurchaseIdentityKey()}`

/** Whether the person may study a course and how far they have come; asked again whenever the page comes back. */
export function useCourseAccess(courseId: string) {
  /** The last answer. It stays while the next is awaited. */
  const state = ref<CourseAccessState>('unknown')
  const isChecking = ref(true)
  const completed = shallowRef<Set<string>>()
  /** After a payment, "denied" only means that the server has not heard of it yet. */
  let hasPaid = false
  let asker = readAsker()
  const takeTicket = useTicket()

  async function readProgress(isValid: () => boolean) {
    const ids = await courseApi.getCompletedLessonIds(courseId)
    if (isValid()) completed.value = ids
  }

  function forgetOtherAsker() {
    if (asker === readAsker()) return
    asker = readAsker()
    takeTicket()
    hasPaid = false
    state.value = 'unknown'
    isChecking.value = false
    completed.value = undefined
  }

  async function check(): Promise<CourseAccessState> {
    forgetOtherAsker()
    const isValid = takeTicket()
    isChecking.value = true
    const answer = await courseApi.getAccessState(courseId)
    forgetOtherAsker()
    if (!isValid()) return 'unknown'
    isChecking.value = false
    state.value = hasPaid && answer === 'denied' ? 'unknown' : answer
    if (answer === 'granted' && hasOwnProgress()) void readProgress(isValid)
    else completed.value = undefined
    return state.value
  }

  function checkAfterPayment(): Promise<CourseAccessState> {
    forgetOtherAsker() // a guest's identity is made on the way to the payment
    hasPaid = true
    return check()
  }

  void check()
  onPageShow(check)
  onScopeDispose(onSessionChange(forgetOtherAsker))

  const isSettled = computed(() => !isChecking.value && state.value !== 'unknown')
  return reactive({ state, isChecking, isSettled, completed, check, checkAfterPayment })
}

export type CourseAccess = ReturnType<typeof useCourseAccess>
