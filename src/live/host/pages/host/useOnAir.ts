import { computed, onScopeDispose, ref, watch } from 'vue'
import { useStoredForm } from '@/core/page/useStoredForm'
import { useTicket } from '@/core/page/useTicket'
import { getCurrentUserId, onSessionChange } from '@/core/session/session'
import { micSeatApi } from '@/live/seats/micSeatApi'
import { createRtcBridge } from '@/live/seats/rtcBridge'
import { requestLivePermissions } from '@/live/seats/rtcPermissions'
import { needRtcPlugin } from '@/live/seats/rtcPluginHolder'
import { useRemoteViews } from '@/live/seats/useRemoteViews'
import { removeStorage } from '@/platform/storage'
import { useHostLease } from './useHostLease'

/** A native view needs a moment to let go of the camera. */
const viewPause = 80

type Connection = { state: 'connecting' | 'live' | 'over' } | { state: 'failed'; error: string }

/** The host's camera and microphone in the real-time room. They are always as `controls` says. */
export function useOnAir(roomId: string, onGuestLeft: () => void) {
  const rtc = createRtcBridge()
  const remote = useRemoteViews(rtc, 'host-remote')
  const takeTicket = useTicket()
  const localViewId = `host-preview-${Date.now().toString(36)}`
  const connection = ref<Connection>({ state: 'failed', error: '缺少直播间编号' })
  const isLocalViewShown = ref(true)
  const isPaused = ref(false)
  // Who is muted stays so through a reload.
  const controlsKey = `draft:live-controls:${roomId}`
  const controls = useStoredForm(controlsKey, { isMuted: false, isVideoOff: false, isFrontCamera: true })

  const isLive = computed(() => connection.value.state === 'live')
  const warning = useHostLease(roomId, () => isLive.value && !isPaused.value)

  function applyControls() {
    rtc.muteRtcLocalAudio(controls.isMuted)
    rtc.muteRtcLocalVideo(controls.isVideoOff || isPaused.value)
  }
  watch([controls, isPaused], applyControls, { flush: 'sync' })
  watch(
    () => controls.isFrontCamera,
    (isFront) => rtc.switchRtcCamera(isFront),
    { flush: 'sync' },
  )

  function goLive() {
    applyControls()
    rtc.switchRtcCamera(controls.isFrontCamera)
    connection.value = { state: 'live' }
  }

  /** Also stops a set-up that is under way. */
  function hangUp(next: Connection) {
    takeTicket()
    remote.clear()
    rtc.teardownLiveRtc()
    connection.value = next
  }

  async function enter(isWanted: () => boolean) {
    isLocalViewShown.value = false
    await new Promise((resolve) => setTimeout(resolve, viewPause))
    if (!isWanted()) return
    isLocalViewShown.value = true
    needRtcPlugin()
    await requestLivePermissions()
    if (!isWanted()) return
    const config = await micSeatApi.getRtcConfig(roomId)
    if (!isWanted()) return
    await rtc.enterRtcRoomAsAnchor(config, localViewId)
    if (isWanted()) goLive()
  }

  async function connectLive() {
    if (!roomId || connection.value.state !== 'failed') return
    hangUp({ state: 'connecting' })
    const isWanted = takeTicket()
    await enter(isWanted).catch(({ message }: Error) => {
      if (isWanted()) hangUp({ state: 'failed', error: message || '摄像头直播启动失败' })
    })
  }

  rtc.setRtcRemoteLeaveHandler(onGuestLeft)
  rtc.setRtcConnectionHandler((state) => {
    if (!rtc.isInRoom()) return
    if (state === 'connected') goLive()
    else if (state === 'reconnecting') connection.value = { state: 'connecting' }
    else connection.value = { state: 'failed', error: '直播网络已断开，正在尝试恢复…' }
  })

  let hostId = getCurrentUserId()
  const stopWatchingAccount = onSessionChange(() => {
    if (hostId === getCurrentUserId() || connection.value.state === 'over') return
    hostId = getCurrentUserId()
    hangUp({ state: 'failed', error: '登录状态已变化，请重新连接' })
  })

  const end = () => hangUp({ state: 'over' })
  onScopeDispose(() => {
    stopWatchingAccount()
    end()
  })
  void connectLive()

  return {
    connection,
    isLive,
    warning,
    controls,
    localViewId,
    isLocalViewShown,
    remoteViews: remote.views,
    connectLive,
    end(): void {
      end()
      removeStorage(controlsKey)
    },
    /** While the host looks elsewhere the picture rests; the microphone goes on. */
    pause(): void {
      if (isLive.value && !controls.isVideoOff) isPaused.value = true
    },
    resume(): void {
      isPaused.value = false
    },
  }
}
