import { getPlatform, setAppInfo } from '@/platform/system'
import { provideNativeExtensions } from './extensions'
import { installFakeAppStore } from './fakeApplePurchases'
import { createFakePackageUpdater } from './fakePackageUpdater'
import { createFakeResourceRuntime, installedBase } from './fakeResourceRuntime'

const server = `${import.meta.env.VITE_API_ORIGIN ?? ''}/api/v1`

/** Has a browser behave as the installed app does, against the stand-in server. */
export function installFakeShell(): void {
  const versionCode = String(installedBase.nativeBuild)
  setAppInfo({ versionName: '2.8.3', versionCode })
  const resources = createFakeResourceRuntime(async (url) => {
    const response = await fetch(server + new URL(url).pathname)
    return response.arrayBuffer()
  })
  const updater = createFakePackageUpdater(async () => {
    const response = await fetch(`${server}/system/version/check?platform=android&buildNumber=${versionCode}`)
    return (await response.json()).data.latest
  })
  provideNativeExtensions({
    'cn.vexo.resource.ResourceRuntime': resources.runtime,
    'cn.vexo.resource.ApkUpdateRuntime': updater.runtime,
  })
  if (getPlatform() === 'ios') installFakeAppStore(server)
}
