import { reactive, ref, watch } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { courseCategories, isWorthKeeping, type PublishCourseDraft, toCourseInput } from './courseForm'

export const publishCourseDraftKey = 'draft:publish-course'

function readDraft() {
  const stored = readStorage(publishCourseDraftKey)
  try {
    return toCourseInput(typeof stored === 'string' ? JSON.parse(stored) : stored)
  } catch {
    return toCourseInput()
  }
}

/** The form, kept on the device with every change. A question that is merely closed leaves the earlier draft alone. */
export function useCourseDraft() {
  const input = reactive(toCourseInput())
  const earlier = readDraft()
  const isOffered = ref(isWorthKeeping(earlier))
  const isStillOurs = useTicket()()
  let isEarlierKept = isOffered.value

  function discard() {
    isOffered.value = false
    isEarlierKept = false
    removeStorage(publishCourseDraftKey)
  }

  function restore() {
    isOffered.value = false
    Object.assign(input, earlier)
  }

  function keep() {
    if (!isStillOurs()) return
    if (!isWorthKeeping(input)) return isEarlierKept ? undefined : discard()
    isEarlierKept = false
    const categoryIndex = Math.max(0, courseCategories.indexOf(input.form.categoryLevel1))
    writeStorage(
      publishCourseDraftKey,
      JSON.stringify({ ...input, categoryIndex } satisfies PublishCourseDraft),
    )
  }
  watch(input, keep, { immediate: true })

  return { input, isOffered, restore, discard }
}
