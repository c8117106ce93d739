import { beginAppActivity } from '@/core/shell/appActivity'
import { getNativeExtensions } from '@/platform/native/extensions'
import type { RtcEventModule, RtcEventName, RtcListener, RtcPlugin } from '@/platform/native/rtcPlugin'

interface LoadedRtc {
  plugin: RtcPlugin
  events: RtcEventModule
}

export function loadNativePlugin(): LoadedRtc | undefined {
  const { 'TRTCCloudUniPlugin-TRTCCloudImpl': plugin, globalEvent: events } = getNativeExtensions()
  return typeof plugin?.sharedInstance === 'function' && events ? { plugin, events } : undefined
}

export function needRtcPlugin(): LoadedRtc {
  const loaded = loadNativePlugin()
  if (!loaded) throw new Error('当前安装包未包含 TRTC 原生插件，请升级到正式 App 包')
  return loaded
}

/** Leaving must go on to its end, whatever the plugin says of a step. */
export function attempt(step: () => void): void {
  try {
    step()
  } catch {}
}

/** Holds the plugin and its listeners for one bridge, and meanwhile tells the app that a live is going on. */
export function createRtcPluginHolder() {
  let held: LoadedRtc | undefined
  let liveActivityRelease: (() => void) | undefined
  const rtcListeners = new Map<RtcEventName, RtcListener>()

  function ensureRtcPlugin(): LoadedRtc {
    held ??= needRtcPlugin()
    liveActivityRelease ??= beginAppActivity('live')
    return held
  }

  function releaseActivity(): void {
    liveActivityRelease?.()
    liveActivityRelease = undefined
  }

  /** Takes the place of an earlier listener of this event. */
  function addRtcListener(name: RtcEventName, handle: (values: unknown[]) => void): void {
    const { events } = ensureRtcPlugin()
    const earlier = rtcListeners.get(name)
    if (earlier) attempt(() => events.removeEventListener(name, earlier))
    const listener: RtcListener = (event) => handle(Array.isArray(event?.data) ? event.data : [])
    rtcListeners.set(name, listener)
    events.addEventListener(name, listener)
  }

  function removeRtcListeners(): void {
    for (const [name, listener] of rtcListeners)
      attempt(() => held?.events.removeEventListener(name, listener))
    rtcListeners.clear()
  }

  function letGo(): void {
    releaseActivity()
    removeRtcListeners()
    attempt(() => held?.plugin.destroySharedInstance())
    held = undefined
  }

  return { getPlugin: () => held?.plugin, ensureRtcPlugin, addRtcListener, releaseActivity, letGo }
}
