import { onBeforeUnmount, onMounted } from 'vue'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'

/**
 * Asks again and again while the page and the app are in sight; each pause begins when the answer is there. A round
 * that fails is left out. The first one is the page's own load.
 */
export function usePolling(ask: () => unknown, pause: number): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let run = 0

  function stop() {
    run++
    clearTimeout(timer)
  }
  function start() {
    stop()
    const mine = run
    const wait = () => {
      timer = setTimeout(async () => {
        try {
          await ask()
        } catch {}
        if (mine === run) wait()
      }, pause)
    }
    wait()
  }
  onMounted(start)
  onPageShow(start)
  onPageHide(stop)
  onBeforeUnmount(stop)
}
