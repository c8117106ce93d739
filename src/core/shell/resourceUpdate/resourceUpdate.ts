import { clientKey } from '@/core/config/buildSettings'
import { path } from '@/core/server/path'
import { getJsonSilent, requestJson } from '@/core/server/requestClient'
import { getAccessToken, onSessionChange } from '@/core/session/session'
import { watchAppActivities } from '@/core/shell/appActivity'
import { getNativeExtensions } from '@/platform/native/extensions'
import { ResourceRuntimeBridge } from '@/platform/native/resourceRuntime'
import { getPlatform } from '@/platform/system'
import { ResourceUpdateManager } from './manager'
import type { WebResourceUpdate } from './manifest'

const healthDelay = 65_000

let bridge: ResourceRuntimeBridge | undefined
let resourceHealthTimer: ReturnType<typeof setTimeout> | undefined
let isUnhealthy = false

interface ResourceCheck {
  update?: WebResourceUpdate | null
}

async function checkResourceUpdate(runtime: ResourceRuntimeBridge): Promise<ResourceCheck> {
  const { nativeBuild, resourceVersion } = await runtime.identity()
  const address = path`/system/resources/check?clientKey=${clientKey}&nativeBuild=${nativeBuild}&resourceVersion=${resourceVersion}`
  return requestJson(address, { authMode: 'silent' }) // as it was sent: a release is signed
}

async function update(runtime: ResourceRuntimeBridge): Promise<void> {
  await runtime.bindRuntime(getNativeExtensions().webResourcePath ?? '')
  await runtime.call('session', { token: getAccessToken() })
  watchAppActivities((kinds) => {
    const activities = Object.fromEntries(kinds.map((kind) => [kind, true as const]))
    runtime.call('busy', { activities }).catch(() => {})
  })
  const { keys } = await getJsonSilent<{ keys: unknown }>(path`/system/wgt/trust/${clientKey}`)
  await runtime.replaceTrust(keys)

  const { update: offered } = await checkResourceUpdate(runtime)
  if (!offered) return
  const manager = new ResourceUpdateManager(runtime, async (releaseId) => {
    const { update: current } = await checkResourceUpdate(runtime)
    return current?.manifest.releaseId === releaseId
  })
  await manager.downloadAndStage(offered)
  await manager.queueForNextColdLaunch()
}

/**
 * Looks for newer pages and scripts and has the native runtime prepare them. No failure is shown: the app goes on with
 * what it has.
 */
export function startResourceUpdate(): void {
  if (bridge || !clientKey || getPlatform() !== 'android') return
  try {
    bridge = new ResourceRuntimeBridge()
  } catch {
    return
  }
  const runtime = bridge
  update(runtime).catch(() => {})
  onSessionChange(() => void runtime.call('session', { token: getAccessToken() }).catch(() => {}))
}

async function confirmHealth(runtime: ResourceRuntimeBridge, hasPage: () => boolean): Promise<void> {
  if (!hasPage()) return
  const { resourceVersion, activeReleaseId } = await runtime.identity()
  if (resourceVersion > 0 && activeReleaseId) await runtime.confirmHealthy(activeReleaseId)
}

/** A release that has run in the foreground for a while without an error is kept. */
export function startHealthTimer(hasPage: () => boolean): void {
  if (!bridge || resourceHealthTimer || isUnhealthy) return
  const runtime = bridge
  resourceHealthTimer = setTimeout(() => {
    resourceHealthTimer = undefined
    confirmHealth(runtime, hasPage).catch(() => {})
  }, healthDelay)
}

export function stopHealthTimer(): void {
  clearTimeout(resourceHealthTimer)
  resourceHealthTimer = undefined
}

/** Holds until the app is started anew. */
export function markResourceUnhealthy(): void {
  isUnhealthy = true
  stopHealthTimer()
  bridge?.call('unhealthy').catch(() => {})
}
