import { buildClientIdentity, channelId, clientKey } from '@/core/config/buildSettings'
import { wait } from '@/core/page/wait'
import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import { confirm, toast } from '@/platform/dialogs'
import { bindPackageUpdater, dispatchNativeUpdater } from '@/platform/native/packageUpdater'
import { openUrl } from '@/platform/openUrl'
import { readStorage, storage, writeStorage } from '@/platform/storage'
import { getAppInfo, getPlatform } from '@/platform/system'
import { listAppActivities, watchAppActivities } from './appActivity'

export interface AppRelease {
  version: string
  buildNumber?: string
  forceUpdate?: boolean
  changelog?: string
  /** Of the package, or of its page in a store. */
  downloadUrl?: string
  checksumSha256?: string
}

export interface VersionCheckResult {
  hasUpdate: boolean
  latest?: AppRelease
}

const checkInterval = 300_000
const forcedCheckInterval = 10_000
const stagingPollInterval = 4000
const stagingPolls = 38

/** False when the person has switched automatic updates off. */
export const autoUpdateEnabledKey = 'app:automatic-update:enabled'
export const isAutoUpdateEnabled = (): boolean => readStorage<unknown>(autoUpdateEnabledKey, true) !== false

let isForeground = true
let isWatchingActivities = false

/** Whether the installed package can update itself. */
export function ensureApkUpdateRuntime(): boolean {
  if (channelId !== 'official' || getPlatform() !== 'android') return false
  try {
    if (!bindPackageUpdater()) return false
    if (!isWatchingActivities) {
      isWatchingActivities = true
      watchAppActivities(() => void syncApkUpdateLifecycle().catch(() => {}))
    }
    return true
  } catch {
    return false
  }
}

/** Tells the updater whether it may install now. */
export async function syncApkUpdateLifecycle(): Promise<void> {
  if (!ensureApkUpdateRuntime()) return
  await dispatchNativeUpdater('lifecycle', {
    foreground: isForeground,
    busy: listAppActivities().length > 0,
    enabled: isAutoUpdateEnabled(),
  })
}

export function setAppForeground(inForeground: boolean): void {
  isForeground = inForeground
  syncApkUpdateLifecycle().catch(() => {})
}

const isBuildNumber = (text?: string): text is string => /^\d+$/.test(text ?? '')

/** True when the offered package lies ready, so that nobody needs to be asked. */
export async function runAutomaticPackageUpdate(
  isForced?: boolean,
  buildNumber?: string,
  checksum?: string,
): Promise<boolean> {
  if (isForced || !isBuildNumber(buildNumber) || !/^[0-9a-f]{64}$/.test(checksum ?? '')) return false
  if (!isAutoUpdateEnabled() || !ensureApkUpdateRuntime()) return false
  try {
    await syncApkUpdateLifecycle()
    let update = await dispatchNativeUpdater('prepare')
    for (let polls = 0; polls < stagingPolls && update.eligible && update.state === 'PREPARING'; polls++) {
      await wait(stagingPollInterval)
      update = await dispatchNativeUpdater('status')
    }
    const isOffered = update.buildNumber === buildNumber && update.checksumSha256 === checksum
    return update.eligible && update.state === 'STAGED' && isOffered
  } catch {
    return false
  }
}

/** True when the system now asks the person to install the package. */
export async function confirmPackageInstall(buildNumber?: string): Promise<boolean> {
  if (!isBuildNumber(buildNumber) || !ensureApkUpdateRuntime()) return false
  try {
    await syncApkUpdateLifecycle()
    const { state } = await dispatchNativeUpdater('confirm', { buildNumber })
    return state === 'CONFIRMATION_OPENED'
  } catch {
    return false
  }
}

export function formatChangelog({ changelog = '' }: AppRelease): string {
  const text = changelog.trim() || '新版本已发布，建议立即升级以获得完整功能和安全更新。'
  return text.length > 240 ? `${text.slice(0, 237)}...` : text
}

let isForcedUpdatePending = false

/** Resolves when the person has answered. A release that was declined is not offered again. */
export async function showUpdateDialog(release: AppRelease): Promise<void> {
  const { version, buildNumber = '', forceUpdate = false, downloadUrl = '' } = release
  const dismissedKey = `app:update:optional-dismissed:${buildClientIdentity()}`
  const releaseName = `${version}:${buildNumber}`
  if (!forceUpdate && storage.get(dismissedKey) === releaseName) return
  isForcedUpdatePending = forceUpdate

  const ask = () =>
    confirm({
      title: forceUpdate ? `必须升级至 ${version}` : `发现新版本 ${version}`,
      message: formatChangelog(release),
      confirmText: '立即升级',
      cancelText: forceUpdate ? '' : '稍后再说',
    })
  while (!(await ask())) if (!forceUpdate) return writeStorage(dismissedKey, releaseName)
  if (!(await confirmPackageInstall(buildNumber))) openDownload(downloadUrl)
}

function openDownload(address: string): void {
  if (/^(https|market|itms-apps|appmarket):\/\//i.test(address))
    openUrl(address, () => void toast('无法打开应用商店，请稍后重试'))
  else void toast('下载地址未正确配置，请联系客服')
}

let isChecking = false
let lastCheck = 0

/** Asks the server for a newer package, not too often, and offers it. */
export async function checkAppVersion(): Promise<void> {
  const interval = isForcedUpdatePending ? forcedCheckInterval : checkInterval
  if (isChecking || Date.now() - lastCheck < interval) return
  isChecking = true
  lastCheck = Date.now()
  try {
    const { versionName, versionCode } = getAppInfo()
    if (!versionName.trim()) return
    let address = path`/system/version/check?platform=${getPlatform()}&version=${versionName.trim()}`
    if (versionCode.trim()) address += path`&buildNumber=${versionCode.trim()}`
    if (clientKey) address += path`&clientKey=${clientKey}`
    const { hasUpdate, latest } = await getJson<VersionCheckResult>(address)
    if (!hasUpdate || !latest) {
      isForcedUpdatePending = false
      return
    }
    const { forceUpdate, buildNumber, checksumSha256 } = latest
    if (await runAutomaticPackageUpdate(forceUpdate, buildNumber, checksumSha256)) return
    await showUpdateDialog(latest)
  } catch {
    // the next check will tell
  } finally {
    isChecking = false
  }
}
