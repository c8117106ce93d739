import { computed, type MaybeRefOrGetter, ref, toValue, type WritableComputedRef, watch } from 'vue'
import { useAccountChange } from '@/core/session/useAccountChange'
import { onPageShow } from '@/platform/pageStack/hooks'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/**
 * The text of one field, kept on the device as it is typed; emptying it removes it. The key begins with "draft:", so
 * that who has to sign in again on the way comes back to their words. When the key changes, the field shows that key's text.
 */
export function useStoredText(key: MaybeRefOrGetter<string>): WritableComputedRef<string> {
  const read = () => readStorage(toValue(key), '')
  const text = ref(read())
  const restore = () => (text.value = read())
  onPageShow(() => (text.value ||= read()))
  useAccountChange(restore)
  watch(() => toValue(key), restore)
  return computed({
    get: () => text.value,
    set(typed) {
      text.value = typed
      if (typed) writeStorage(toValue(key), typed)
      else removeStorage(toValue(key))
    },
  })
}
