import { ref, watch } from 'vue'
import { usePageContent } from '@/core/page/usePageContent'
import { isRefusal } from '@/core/server/apiAnswer'
import { consoleApi } from '@/live/console/consoleApi'
import { useSteadyPolling } from '@/live/room/useSteadyPolling'

/** The figures, comments and goods of a live, kept fresh, and its running time. `onEnded`: it was ended somewhere else. */
export function useDesk(roomId: string, onEnded: () => void) {
  async function fetchDesk() {
    try {
      return await consoleApi.fetchDesk(roomId)
    } catch (error) {
      if (isRefusal((error as Error).cause) && (await consoleApi.hasEnded(roomId))) onEnded()
      throw error
    }
  }

  const desk = usePageContent(fetchDesk, undefined, {
    id: roomId,
    needsAccount: true,
    keepOnFailure: true,
  })
  useSteadyPolling(() => desk.value && desk.load(), 3000)

  const seconds = ref(0)
  watch(
    () => desk.value?.liveDurationSeconds,
    (told = 0) => (seconds.value = told),
  )
  useSteadyPolling(() => seconds.value++, 1000)

  function markFeatured(productId: string | null) {
    if (!desk.value) return
    const products = desk.value.products.map((one) => ({ ...one, isLive: one.id === productId }))
    desk.value = { ...desk.value, products }
    void desk.load() // takes the place of a round that was asked before the change
  }

  return { desk, seconds, markFeatured }
}
