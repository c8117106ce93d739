import { type Ref, watch } from 'vue'
import { networkChanged } from '@/platform/network'

/** While a picture counts as failed, `retry` is called whenever the device finds a connection. */
export function usePictureRetry(hasFailed: Ref<boolean> | (() => boolean), retry: () => void): void {
  watch(hasFailed, (isFailed, _before, onCleanup) => {
    if (isFailed) onCleanup(networkChanged.on((type) => type !== 'none' && retry()))
  })
}
