import { type Ref, ref } from 'vue'
import { getCurrentUserId } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'

/** Decides who is asker and who answerer; empty for a visitor. */
export function useViewerId(): Readonly<Ref<string>> {
  const viewerId = ref(getCurrentUserId())
  useAccountChange(() => (viewerId.value = getCurrentUserId()))
  return viewerId
}
