import { ref, shallowRef } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { isRefusal } from '@/core/server/apiAnswer'
import { getCurrentUserId } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { consoleApi } from '@/live/console/consoleApi'
import { useSteadyPolling } from '@/live/room/useSteadyPolling'
import { liveApi } from '@/live/service/liveApi'
import type { LiveConsoleData } from '@/live/service/studioRecords'

/** The title, figures and comments of a live, kept fresh, and its running time. `onEnded`: it was ended somewhere else. */
export function useHostRoom(roomId: string, onEnded: () => void) {
  const room = shallowRef<LiveConsoleData>()
  const seconds = ref(0)
  /** There is no live of this person's by that id, so nothing that must be ended before they leave. */
  const isMissing = ref(false)
  const takeTicket = useTicket()

  /** When it fails, the page keeps what it shows. */
  async function loadRoom() {
    if (!roomId || !getCurrentUserId()) {
      isMissing.value = true
      return
    }
    const isNewest = takeTicket()
    try {
      const data = await liveApi.getConsoleData(roomId)
      if (!isNewest()) return
      room.value = data
      seconds.value = data.liveDurationSeconds
      isMissing.value = false
    } catch (error) {
      if (!isNewest() || !isRefusal((error as Error).cause)) return
      isMissing.value = !room.value
      if (await consoleApi.hasEnded(roomId)) onEnded()
    }
  }

  useAccountChange(() => {
    room.value = undefined
    seconds.value = 0
  })
  void loadRoom()
  useSteadyPolling(loadRoom, 2000)
  useSteadyPolling(() => room.value && seconds.value++, 1000)
  return { room, seconds, isMissing, loadRoom }
}
