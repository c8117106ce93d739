import { type Ref, ref, watch } from 'vue'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** What is being written, kept on the device through a reload or a sign-in. A blank one takes no room there. */
export function useCaseDraft<Draft extends object>(name: string, makeBlank: () => Draft): Ref<Draft> {
  const key = `draft:case:${name}`
  const draft = ref({ ...makeBlank(), ...readStorage<Partial<Draft>>(key, {}) }) as Ref<Draft>
  watch(
    () => JSON.stringify(draft.value),
    (text) => (text === JSON.stringify(makeBlank()) ? removeStorage(key) : writeStorage(key, draft.value)),
  )
  return draft
}
