import { onBeforeUnmount, onMounted, toValue } from 'vue'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import { createPollLoop, type PollLoop } from '@/platform/pollLoop'

/**
 * Asks again and again while the page and the app are in sight; each pause begins when the answer is there. A round
 * that fails is left out. The first one is the page's own load, unless it is to begin `atOnce`.
 */
export function usePolling(
  ask: () => unknown,
  pause: number | (() => number),
  { atOnce = false } = {},
): PollLoop {
  const loop = createPollLoop(
    () => ask(),
    () => toValue(pause),
  )
  function start() {
    if (!document.hidden) loop.start({ atOnce })
  }
  onMounted(start)
  onPageShow(start)
  onPageHide(loop.stop)
  onBeforeUnmount(loop.dispose)
  return loop
}
