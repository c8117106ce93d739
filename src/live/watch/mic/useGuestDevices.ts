import { nextTick, onScopeDispose, type Ref, reactive, ref, useId, watch } from 'vue'
import type { MediaMode, RtcConfig } from '@/live/seats/micSeat'
import { createRtcBridge } from '@/live/seats/rtcBridge'
import { requestLivePermissions, requestMicrophonePermission } from '@/live/seats/rtcPermissions'
import { useRemoteViews } from '@/live/seats/useRemoteViews'
import { toast } from '@/platform/dialogs'

const allOpen = { selfMuted: false, hostMuted: false, cameraOff: false }

/**
 * A guest's microphone and camera, and their line into the real-time room. Neither sends anything while the page is
 * hidden. What waits is given `isWanted`, and opens nothing once that is false.
 */
export function useGuestDevices(isVisible: Readonly<Ref<boolean>>, onConnection: (isUp: boolean) => void) {
  const rtc = createRtcBridge()
  const remote = useRemoteViews(rtc, 'guest-remote')
  const controls = reactive({ ...allOpen, frontCamera: true })
  const previewViewId = `guest-preview-${useId()}`
  const hostRtcUserId = ref('')
  let use: 'none' | 'preview' | MediaMode = 'none'

  const isInRoom = () => use === 'AUDIO' || use === 'VIDEO'

  function applyMutes(): void {
    const { selfMuted, hostMuted, cameraOff } = controls
    if (isInRoom()) rtc.muteRtcLocalAudio(selfMuted || hostMuted || !isVisible.value)
    if (use === 'VIDEO') rtc.muteRtcLocalVideo(cameraOff || !isVisible.value)
  }
  watch([controls, isVisible], applyMutes, { flush: 'sync' })

  async function followPreview(): Promise<void> {
    if (use !== 'preview') return
    if (isVisible.value) await rtc.startGuestPreview(previewViewId, controls.frontCamera)
    else rtc.stopGuestPreview()
  }
  watch(isVisible, () => followPreview().catch((error: Error) => toast(error.message)))

  rtc.setRtcConnectionHandler((state) => {
    if (!isInRoom()) return
    if (state === 'connected') applyMutes()
    onConnection(state === 'connected')
  })

  async function startPreview(isWanted: () => boolean): Promise<void> {
    await nextTick() // its view is drawn first
    if (!isWanted()) return
    use = 'preview'
    await followPreview()
  }

  async function enter(config: RtcConfig, isWanted: () => boolean): Promise<void> {
    await nextTick()
    if (!isWanted()) return
    hostRtcUserId.value = config.hostTrtcUserId || config.hostUserId || ''
    const isVideo = config.mediaMode === 'VIDEO'
    await (isVideo ? rtc.enterRtcRoomAsAnchor(config, previewViewId) : rtc.enterRtcRoomAsAudioGuest(config))
    if (!isWanted()) return
    use = isVideo ? 'VIDEO' : 'AUDIO'
    applyMutes()
    if (isVideo) rtc.switchRtcCamera(controls.frontCamera)
  }

  /** What the guest has chosen stays, for another try. */
  function release(): void {
    use = 'none'
    remote.clear()
    rtc.teardownLiveRtc()
  }
  onScopeDispose(release)

  return {
    controls,
    previewViewId,
    hostRtcUserId,
    remoteViews: remote.views,
    isInRoom,
    askPermission: (mode: MediaMode) =>
      mode === 'VIDEO' ? requestLivePermissions() : requestMicrophonePermission(),
    startPreview,
    enter,
    release,
    reset(): void {
      release()
      Object.assign(controls, allOpen)
    },
    toggleMicMute(): void {
      if (controls.hostMuted) void toast('主播已将你静音')
      else controls.selfMuted = !controls.selfMuted
    },
    toggleCamera(): void {
      controls.cameraOff = !controls.cameraOff
    },
    flipCamera(): void {
      controls.frontCamera = !controls.frontCamera
      rtc.switchRtcCamera(controls.frontCamera)
    },
  }
}
