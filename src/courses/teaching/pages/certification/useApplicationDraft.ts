import { reactive, watch } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import type { CertificationForm } from '@/courses/teaching/certification'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

const key = 'draft:teacher-certification'

/** The application, kept on the device from its first change until it has been sent. */
export function useApplicationDraft(start: CertificationForm) {
  const kept = Object(readStorage(key))
  const form = reactive({ ...start })
  for (const field of Object.keys(form) as (keyof CertificationForm)[])
    if (typeof kept[field] === 'string') form[field] = kept[field]

  const isStillOurs = useTicket()()
  watch(form, () => isStillOurs() && writeStorage(key, { ...form }))

  return { form, discard: () => removeStorage(key) }
}
