import { nextTick, onScopeDispose, shallowRef } from 'vue'
import type { RtcBridge } from './rtcBridge'

export interface RemoteView {
  /** In the real-time room. */
  userId: string
  viewId: string
}

let viewsMade = 0

/** One view for each other person in the room whose camera is on. The page draws each as a `RemoteTile`. */
export function useRemoteViews(rtc: RtcBridge, idPrefix: string) {
  const views = shallowRef<RemoteView[]>([])

  async function handleRemoteVideo(userId: string, isAvailable: boolean) {
    if (!isAvailable) {
      views.value = views.value.filter((one) => one.userId !== userId)
      return
    }
    const known = views.value.find((one) => one.userId === userId)
    const view = known ?? { userId, viewId: `${idPrefix}-${++viewsMade}` }
    if (!known) views.value = [...views.value, view]
    await nextTick()
    if (views.value.includes(view)) rtc.startRtcRemoteView(userId, view.viewId)
  }

  function clear(): void {
    for (const { userId } of views.value) rtc.stopRtcRemoteView(userId)
    views.value = []
  }

  rtc.setRtcRemoteVideoHandler(handleRemoteVideo)
  onScopeDispose(() => rtc.setRtcRemoteVideoHandler())
  return { views, clear }
}
