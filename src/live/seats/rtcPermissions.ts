import { getNativeExtensions } from '@/platform/native/extensions'
import { cameraPermission, microphonePermission } from '@/platform/native/rtcPlugin'
import { isAndroidPlatform } from '@/platform/system'

const livePermissions = [cameraPermission, microphonePermission]
const microphonePermissions = [microphonePermission]

/** Android and browsers are asked; other systems ask by themselves, when the device is first used. */
async function requestAndroidPermissions(permissions: string[], deniedForGood: string, deniedNow: string) {
  const { requestPermissions } = getNativeExtensions()
  if (!requestPermissions) {
    if (isAndroidPlatform()) throw new Error('无法申请系统权限，请重启 App 后重试')
    return
  }
  const { deniedAlways, deniedPresent } = await requestPermissions(permissions).catch((cause) => {
    throw new Error('系统权限申请失败，请到系统设置中允许后重试', { cause })
  })
  if (deniedAlways.length) throw new Error(deniedForGood)
  if (deniedPresent.length) throw new Error(deniedNow)
}

export const requestLivePermissions = (): Promise<void> =>
  requestAndroidPermissions(
    livePermissions,
    '相机或麦克风权限已被禁止，请到系统设置中允许后重新连接',
    '直播需要相机和麦克风权限，请允许后重新连接',
  )

export const requestMicrophonePermission = (): Promise<void> =>
  requestAndroidPermissions(
    microphonePermissions,
    '麦克风权限已被禁止，请到系统设置中允许后重新申请连麦',
    '语音连麦需要麦克风权限，请允许后重新申请',
  )
