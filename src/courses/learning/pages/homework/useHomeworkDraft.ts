import { toRefs } from 'vue'
import { useStoredForm } from '@/core/page/useStoredForm'
import { removeStorage } from '@/platform/storage'

/** The answer to one lesson's homework, kept on the device until it has been handed in. */
export function useHomeworkDraft(lessonId: string) {
  const key = `draft:homework:${lessonId}`
  const form = useStoredForm(key, { answer: '', images: [] as string[] })
  return { ...toRefs(form), discard: () => removeStorage(key) }
}
