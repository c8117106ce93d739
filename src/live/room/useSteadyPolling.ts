import { onBeforeUnmount } from 'vue'
import { createPollLoop } from '@/platform/pollLoop'

/** Goes on while another page covers this one, as the live does. */
export function useSteadyPolling(ask: () => unknown, pause: number): void {
  const loop = createPollLoop(ask, () => pause)
  loop.start({ atOnce: false })
  onBeforeUnmount(loop.dispose)
}
