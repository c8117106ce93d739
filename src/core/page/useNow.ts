import { onMounted, onScopeDispose, readonly, ref } from 'vue'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'

/** The time, read anew every so many milliseconds while the page is shown. */
export function useNow(every: number) {
  const now = ref(Date.now())
  let timer: ReturnType<typeof setInterval> | undefined
  const read = () => (now.value = Date.now())
  const stop = () => clearInterval(timer)

  function start() {
    stop()
    read()
    timer = setInterval(read, every)
  }
  onMounted(start) // a part of a page may come later than the page
  onPageShow(start)
  onPageHide(stop)
  onScopeDispose(stop)
  return readonly(now)
}
