import { ref, watch } from 'vue'
import { getAccountReference } from '@/core/purchaseIdentity/identities'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** The answer to one lesson's homework, kept on the device until it has been handed in. */
export function useHomeworkDraft(lessonId: string) {
  const key = `draft:homework:${lessonId}`
  const author = getAccountReference()
  const kept = Object(readStorage(key))
  const answer = ref(typeof kept.answer === 'string' ? (kept.answer as string) : '')
  const images = ref<string[]>(Array.isArray(kept.images) ? kept.images : [])

  watch([answer, images], () => {
    if (author !== getAccountReference()) return
    if (answer.value || images.value.length) writeStorage(key, { answer: answer.value, images: images.value })
    else removeStorage(key)
  })

  return { answer, images, discard: () => removeStorage(key) }
}
