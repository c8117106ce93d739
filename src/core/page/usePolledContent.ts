import { computed, reactive, ref, shallowRef } from 'vue'
import { getAccessToken, getAccountRevision } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { networkChanged } from '@/platform/network'
import type { IsValid } from '@/platform/pollLoop'
import type { PageContent } from './usePageContent'
import { usePolling } from './usePolling'

export interface PolledContentOptions {
  pause: number | (() => number)
  /** What is said while nothing could be loaded yet. */
  describeFailure: (error: Error) => string
  /** The record that the address names. Without one nothing is asked. */
  id?: string
}

export interface PolledContent<Value> extends PageContent<Value | undefined> {
  /** Shows what the page itself knows, or was told. An answer that is on its way is older, and is dropped. */
  change(value: Value | undefined): void
  /** For what follows a tap: valid while the page stays in sight and the same person signed in. */
  capture(): IsValid
  isActive(): boolean
}

/**
 * What a page of one's own shows and keeps fresh, such as an inbox; `AppPage` draws its states. Loading and failure
 * show only until the first answer: after that, a round that fails changes nothing.
 */
export function usePolledContent<Value>(
  fetch: (isValid: IsValid) => Promise<Value>,
  options: PolledContentOptions,
): PolledContent<Value> {
  const value = shallowRef<Value>()
  const error = ref('')
  const isSignedOut = ref(!getAccessToken())
  const isMissing = 'id' in options && !options.id
  let changes = 0

  const loop = usePolling(ask, options.pause, { atOnce: true })

  function capture(): IsValid {
    const [isShown, account] = [loop.capture(), getAccountRevision()]
    return () => isShown() && account === getAccountRevision()
  }

  async function ask() {
    if (isSignedOut.value || isMissing) return
    const [isCurrent, changesBefore] = [capture(), changes]
    const isValid = () => isCurrent() && changes === changesBefore
    error.value = ''
    try {
      const loaded = await fetch(isValid)
      if (isValid()) value.value = loaded
    } catch (failure) {
      if (isCurrent() && value.value === undefined) error.value = options.describeFailure(failure as Error)
    }
  }

  function change(changed: Value | undefined) {
    changes++
    value.value = changed
    error.value = ''
  }

  useAccountChange(
    () => {
      isSignedOut.value = !getAccessToken()
      change(undefined)
      loop.refresh()
    },
    { orSignIn: true },
  )

  networkChanged.on((type) => {
    if (type !== 'none') loop.refresh()
  })

  return reactive({
    value,
    error,
    isSignedOut,
    isMissing,
    isLoading: computed(() => value.value === undefined && !error.value),
    isEmpty: computed(() => Array.isArray(value.value) && !value.value.length),
    load: async () => loop.refresh(),
    change,
    capture,
    isActive: loop.isActive,
  }) as PolledContent<Value>
}
