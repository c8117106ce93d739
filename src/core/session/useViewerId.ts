import { type Ref, ref } from 'vue'
import { getCurrentUserId } from './session'
import { useAccountChange } from './useAccountChange'

/** Who is signed in while the page is open, to tell their side of a record; empty for a visitor. */
export function useViewerId(): Readonly<Ref<string>> {
  const viewerId = ref(getCurrentUserId())
  useAccountChange(() => (viewerId.value = getCurrentUserId()), { orSignIn: true })
  return viewerId
}
