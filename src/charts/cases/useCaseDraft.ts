import { type Ref, ref, watch } from 'vue'
import { useAccountChange } from '@/core/session/useAccountChange'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** What is being written, kept on the device through a reload or a sign-in. A blank one takes no room there. */
export function useCaseDraft<Draft extends object>(name: string, makeBlank: () => Draft): Ref<Draft> {
  const key = `draft:case:${name}`
  const read = () => ({ ...makeBlank(), ...readStorage<Partial<Draft>>(key, {}) })
  const draft = ref(read()) as Ref<Draft>
  // Drafts are put aside and given back with their account; the next person must not send what the last one wrote.
  useAccountChange(() => (draft.value = read()), { orSignIn: true })
  watch(
    () => JSON.stringify(draft.value),
    (text) => (text === JSON.stringify(makeBlank()) ? removeStorage(key) : writeStorage(key, draft.value)),
  )
  return draft
}
