import type { RtcConfig } from './micSeat'
import { attempt, createRtcPluginHolder, loadNativePlugin } from './rtcPluginHolder'

/** The plugin's own numbers. */
const liveScene = 1
const anchorRole = 20
const speechQuality = 1
const streamType = 0

const enterTimeout = 12_000

interface Entrance {
  /** What the failures call the room, and what goes on in it. */
  room: string
  act: string
  streamId?: string
  viewId?: string
}

export type RtcConnectionState = 'lost' | 'reconnecting' | 'connected'

interface RtcHandlers {
  connection?(state: RtcConnectionState): void
  remoteVideo?(userId: string, isAvailable: boolean): void
  remoteLeave?(userId?: string): void
}

export const isRtcPluginAvailable = (): boolean => Boolean(loadNativePlugin())

/** A page's way into the real-time room. One that has never entered leaves another page's room alone. */
export function createRtcBridge() {
  const { getPlugin, ensureRtcPlugin, addRtcListener, releaseActivity, letGo } = createRtcPluginHolder()
  const handlers: RtcHandlers = {}
  const remoteViews = new Set<string>()
  let isInRoom = false
  /** Empty while no preview runs. */
  let previewViewId = ''
  let entering: AbortController | undefined

  const getPluginInRoom = () => (isInRoom ? getPlugin() : undefined)

  function stopRtcRemoteView(userId: string): void {
    if (userId) attempt(() => getPlugin()?.stopRemoteView({ userId, streamType }))
    remoteViews.delete(userId)
  }

  function listenRtcConnection(): void {
    addRtcListener('onConnectionLost', () => handlers.connection?.('lost'))
    addRtcListener('onTryToReconnect', () => handlers.connection?.('reconnecting'))
    addRtcListener('onConnectionRecovery', () => handlers.connection?.('connected'))
  }

  function listenRtcRemoteUsers(): void {
    function reportVideo(userId: string, isAvailable: boolean) {
      if (!userId) return
      if (!isAvailable) stopRtcRemoteView(userId)
      handlers.remoteVideo?.(userId, isAvailable)
    }
    addRtcListener('onUserVideoAvailable', ([who, said]) =>
      reportVideo(String(who ?? ''), said === true || said === 1 || said === 'true'),
    )
    addRtcListener('onRemoteUserLeaveRoom', ([who]) => {
      const userId = String(who ?? '')
      reportVideo(userId, false)
      handlers.remoteLeave?.(userId || undefined)
    })
  }

  function stopPreview(): void {
    if (previewViewId) attempt(() => getPlugin()?.stopLocalPreview())
    previewViewId = ''
  }

  function startPreview(viewId: string, isFrontCamera: boolean): void {
    if (previewViewId === viewId) return
    stopPreview()
    getPlugin()?.startLocalPreview({ isFrontCamera, userId: viewId })
    previewViewId = viewId
  }

  /** The first of the answer, an error, the time-out and a teardown decides. */
  async function enterRoom(config: RtcConfig, { room, act, streamId, viewId }: Entrance): Promise<void> {
    const { plugin } = ensureRtcPlugin()
    const { sdkAppId, userId, userSig, strRoomId, privateMapKey } = config
    entering?.abort()
    entering = new AbortController()
    const { signal } = entering
    plugin.sharedInstance()
    listenRtcConnection()
    if (viewId !== undefined) listenRtcRemoteUsers()
    let timer: ReturnType<typeof setTimeout> | undefined
    await new Promise<void>((resolve, reject) => {
      const fail = (text: string) => reject(new Error(text))
      timer = setTimeout(fail, enterTimeout, `进入${room}超时，请检查网络后重试`)
      signal.addEventListener('abort', () => resolve())
      addRtcListener('onEnterRoom', ([result]) =>
        Number(result) > 0 ? resolve() : fail(`进入${room}失败（${result ?? 0}）`),
      )
      addRtcListener('onError', ([code]) => fail(`TRTC ${act}失败（${code ?? -1}）`))
      const ticket = { sdkAppId, userId, userSig, strRoomId, privateMapKey, ...(streamId && { streamId }) }
      plugin.enterRoom({ ...ticket, role: anchorRole, appScene: liveScene })
    }).finally(() => clearTimeout(timer))
    if (signal.aborted) throw new Error(`${act}已取消`)
    isInRoom = true
    if (viewId) startPreview(viewId, true)
    if (config.canPublishAudio) plugin.startLocalAudio(speechQuality)
  }

  return {
    isInRoom: () => isInRoom,
    setRtcConnectionHandler(handler?: RtcHandlers['connection']): void {
      handlers.connection = handler
    },
    setRtcRemoteVideoHandler(handler?: RtcHandlers['remoteVideo']): void {
      handlers.remoteVideo = handler
    },
    setRtcRemoteLeaveHandler(handler?: RtcHandlers['remoteLeave']): void {
      handlers.remoteLeave = handler
    },

    /** With the camera, which shows in this view. Tear the bridge down when it fails. */
    async enterRtcRoomAsAnchor(config: RtcConfig, viewId: string): Promise<void> {
      if (isInRoom) return
      if (config.mediaMode !== 'VIDEO' || !config.canPublishVideo) throw new Error('当前账号没有视频连麦权限')
      if (config.role === 'HOST' && !config.streamId) throw new Error('服务端未返回直播流标识')
      await enterRoom(config, { room: '视频直播间', act: '视频直播', streamId: config.streamId, viewId })
    },
    /** With the microphone alone. */
    async enterRtcRoomAsAudioGuest(config: RtcConfig): Promise<void> {
      if (!isInRoom) await enterRoom(config, { room: '连麦房间', act: '连麦' })
    },

    /** Shows a guest their own picture before they enter. */
    startGuestPreview(viewId: string, isFrontCamera = true): void {
      if (!viewId) throw new Error('连麦预览视图未就绪')
      ensureRtcPlugin().plugin.sharedInstance()
      startPreview(viewId, isFrontCamera)
    },
    stopGuestPreview(): void {
      if (previewViewId && !isInRoom) releaseActivity()
      stopPreview()
    },

    startRtcRemoteView(userId: string, viewId: string): void {
      if (!isInRoom || !userId || !viewId) return
      getPlugin()?.startRemoteView({ userId, streamType, viewId })
      remoteViews.add(userId)
    },
    stopRtcRemoteView,

    switchRtcCamera(isFront: boolean): void {
      if (isInRoom || previewViewId) getPlugin()?.switchCamera(isFront)
    },
    muteRtcLocalVideo: (mute: boolean): void => getPluginInRoom()?.muteLocalVideo({ streamType, mute }),
    muteRtcLocalAudio: (mute: boolean): void => getPluginInRoom()?.muteLocalAudio(mute),

    /** May be called at any time, and again. An entering that is under way fails, and opens nothing. */
    teardownLiveRtc(): void {
      entering?.abort()
      isInRoom = false
      for (const userId of remoteViews) stopRtcRemoteView(userId)
      stopPreview()
      attempt(() => getPlugin()?.stopLocalAudio())
      attempt(() => getPlugin()?.exitRoom())
      letGo()
    },
  }
}

export type RtcBridge = ReturnType<typeof createRtcBridge>
