import { beginAppActivity } from '@/core/shell/appActivity'
import { getNativeExtensions } from '@/platform/native/extensions'
import type { RtcEventModule, RtcListener, RtcPlugin } from '@/platform/native/rtcPlugin'
import type { RtcConfig } from './micSeat'

/** The plugin's own numbers. */
const liveScene = 1
const anchorRole = 20
const speechQuality = 1

const enterTimeout = 12_000

interface LoadedRtc {
  plugin: RtcPlugin
  events: RtcEventModule
}

function loadNativePlugin(): LoadedRtc | undefined {
  const { 'TRTCCloudUniPlugin-TRTCCloudImpl': plugin, globalEvent: events } = getNativeExtensions()
  return typeof plugin?.sharedInstance === 'function' && events ? { plugin, events } : undefined
}

export const isRtcPluginAvailable = (): boolean => Boolean(loadNativePlugin())

/** Leaving must go on to its end, whatever the plugin says of a step. */
function attempt(step: () => void): void {
  try {
    step()
  } catch {}
}

/** A page's way into the real-time room. One that has never entered leaves another page's room alone. */
export function createRtcBridge() {
  let held: (LoadedRtc & { releaseActivity(): void }) | undefined
  const listeners = new Map<string, RtcListener>()
  let isInRoom = false
  let giveUpEntering: (() => void) | undefined

  function ensureRtcPlugin(): LoadedRtc {
    if (held) return held
    const loaded = loadNativePlugin()
    if (!loaded) throw new Error('当前安装包未包含 TRTC 原生插件，请升级到正式 App 包')
    held = { ...loaded, releaseActivity: beginAppActivity('live') }
    return held
  }

  /** Takes the place of an earlier listener of this event. */
  function addRtcListener(name: string, handle: (values: unknown[]) => void): void {
    const { events } = ensureRtcPlugin()
    const earlier = listeners.get(name)
    if (earlier) attempt(() => events.removeEventListener(name, earlier))
    const listener: RtcListener = (event) => handle(Array.isArray(event?.data) ? event.data : [])
    listeners.set(name, listener)
    events.addEventListener(name, listener)
  }

  /** With the microphone alone. The first of the answer, an error and the time-out decides. */
  async function enterRtcRoomAsAudioGuest(config: RtcConfig): Promise<void> {
    if (isInRoom) return
    const { plugin } = ensureRtcPlugin()
    const { sdkAppId, userId, userSig, strRoomId, privateMapKey } = config
    plugin.sharedInstance()
    let timer: ReturnType<typeof setTimeout> | undefined
    await new Promise<void>((resolve, reject) => {
      const fail = (text: string) => reject(new Error(text))
      timer = setTimeout(fail, enterTimeout, '进入连麦房间超时，请检查网络后重试')
      giveUpEntering = () => fail('连麦已取消')
      addRtcListener('onEnterRoom', ([result]) =>
        Number(result) > 0 ? resolve() : fail(`进入连麦房间失败（${result ?? 0}）`),
      )
      addRtcListener('onError', ([code]) => fail(`TRTC 连麦失败（${code ?? -1}）`))
      plugin.enterRoom({
        sdkAppId,
        userId,
        userSig,
        strRoomId,
        privateMapKey,
        role: anchorRole,
        appScene: liveScene,
      })
    }).finally(() => clearTimeout(timer))
    if (!held) throw new Error('连麦已取消')
    isInRoom = true
    if (config.canPublishAudio) plugin.startLocalAudio(speechQuality)
  }

  /** May be called at any time, and again. */
  function teardownLiveRtc(): void {
    if (!held) return
    const { plugin, events, releaseActivity } = held
    held = undefined
    isInRoom = false
    giveUpEntering?.()
    releaseActivity()
    attempt(() => plugin.stopLocalAudio())
    attempt(() => plugin.exitRoom())
    for (const [name, listener] of listeners) attempt(() => events.removeEventListener(name, listener))
    listeners.clear()
    attempt(() => plugin.destroySharedInstance())
  }

  return { enterRtcRoomAsAudioGuest, teardownLiveRtc, isInRoom: () => isInRoom }
}
