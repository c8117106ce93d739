import { computed } from 'vue'
import { navigate } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { usePageContent } from '@/core/page/usePageContent'
import { usePolling } from '@/core/page/usePolling'
import { useTicket } from '@/core/page/useTicket'
import { path } from '@/core/server/path'
import { obsApi } from '@/live/obs/obsApi'
import { obsFlowPhase } from '@/live/obs/obsStream'
import { toastSuccess } from '@/platform/dialogs'

/** Follows a room's encoder while the page is in sight, and starts the live once its stream arrives. */
export function useObsFlow(roomId: string) {
  const flow = usePageContent(
    async () => {
      const [room, stream] = await Promise.all([obsApi.readRoom(roomId), obsApi.readObsStreamState(roomId)])
      return { room, stream }
    },
    undefined,
    { id: roomId, needsAccount: true, keepOnFailure: true },
  )
  const phase = computed(() => flow.value && obsFlowPhase(flow.value.stream))
  const takeTicket = useTicket()
  const leaveSoon = useLeaveSoon()

  async function refreshObsState() {
    const isNewest = takeTicket()
    const stream = await obsApi.readObsStreamState(roomId)
    if (isNewest()) flow.value &&= { ...flow.value, stream }
    return stream
  }

  usePolling(() => flow.value && phase.value !== 'ended' && refreshObsState(), 5000)

  const openConsole = () => navigate(path`/pkg-live/console/index?id=${roomId}&source=obs`)

  /** A start whose answer was lost has happened all the same. */
  async function startOrFindStarted() {
    try {
      await obsApi.start(roomId)
    } catch (error) {
      const stream = await refreshObsState().catch(() => undefined)
      if (stream?.roomStatus === 'LIVING') return
      throw error
    }
    await refreshObsState()
  }

  async function checkAndStart() {
    const { status, roomStatus } = await refreshObsState()
    if (status !== 'online') throw new Error('尚未检测到 OBS 推流')
    if (roomStatus !== 'WAITING') return
    await startOrFindStarted()
    void toastSuccess('已正式开播')
    await leaveSoon(openConsole)
  }

  const { busy: isChecking, run } = useAction()
  const startObsLive = () => run(checkAndStart, { fallback: '开播失败，请重试' })

  return { flow, phase, isChecking, startObsLive, openConsole }
}
