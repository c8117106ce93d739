import { computed, ref, type WritableComputedRef } from 'vue'
import { useAccountChange } from '@/core/session/useAccountChange'
import { onPageShow } from '@/platform/pageStack/hooks'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/**
 * The text of one field, kept on the device as it is typed; emptying it removes it. The key begins with "draft:", so
 * that who has to sign in again on the way comes back to their words.
 */
export function useStoredText(key: string): WritableComputedRef<string> {
  const text = ref(readStorage(key, ''))
  onPageShow(() => (text.value ||= readStorage(key, '')))
  useAccountChange(() => (text.value = readStorage(key, '')))
  return computed({
    get: () => text.value,
    set(typed) {
      text.value = typed
      if (typed) writeStorage(key, typed)
      else removeStorage(key)
    },
  })
}
