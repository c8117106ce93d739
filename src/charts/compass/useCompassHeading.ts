import { onScopeDispose, ref } from 'vue'
import { watchCompass } from '@/platform/compass'

export type CompassStatus = 'starting' | 'active' | 'unavailable'

/** A device without a compass says nothing at all. */
const patience = 3000

/** At most one heading in this time. */
const throttle = 50

/** The device's heading between `start` and `stop`. It goes on listening when it has given up, as a sensor may wake late. */
export function useCompassHeading(onHeading: (degrees: number) => void) {
  const status = ref<CompassStatus>('starting')
  /** The person has not allowed it. Phones that ask do so only when `start` is called within a tap. */
  const isRefused = ref(false)
  let unwatch: (() => void) | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let deliveredAt = Number.NEGATIVE_INFINITY

  function take(degrees: number) {
    clearTimeout(timer)
    status.value = 'active'
    if (performance.now() - deliveredAt < throttle) return
    deliveredAt = performance.now()
    onHeading(degrees)
  }

  function start(onRefusal?: () => void): void {
    if (unwatch) return
    status.value = 'starting'
    isRefused.value = false
    timer = setTimeout(() => (status.value = 'unavailable'), patience)
    unwatch = watchCompass(take, () => {
      stop()
      status.value = 'unavailable'
      isRefused.value = true
      onRefusal?.()
    })
  }

  function stop(): void {
    clearTimeout(timer)
    unwatch?.()
    unwatch = undefined
  }
  onScopeDispose(stop)

  return { status, isRefused, start, stop }
}
