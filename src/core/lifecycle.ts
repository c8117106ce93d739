import { appFailed, promiseFailed } from '@/platform/appErrors'
import { appHidden, appShown } from '@/platform/appVisibility'
import { getNativeExtensions } from '@/platform/native/extensions'
import type { Query } from '@/platform/pageStack/address'
import { getAppInfo } from '@/platform/system'
import { analytics } from './analytics'
import { installActivityInterceptors } from './appActivity'
import { loadBrandConfig } from './brandConfig'
import { refreshClientConfig, setClientConfigForeground, showMaintenanceNotice } from './configRefresh'
import { exchangeHandoffCode } from './handoff'
import { currentPagePath, interceptNavigation } from './navigation'
import { captureReferrer, captureReferrerOf } from './referral'
import { guardCurrentPage, installRouteGuards } from './routeGuards'

/** Fetches code that only a native shell needs, and only there. What goes wrong in it is not the person's concern. */
function useNativeCode<Module>(
  isNeeded: unknown,
  load: () => Promise<Module>,
  use: (module: Module) => unknown,
) {
  if (isNeeded)
    load()
      .then(use)
      .catch(() => {})
}

type ResourceUpdate = typeof import('./resourceUpdate/resourceUpdate')
const useResourceUpdate = (use: (module: ResourceUpdate) => unknown) =>
  useNativeCode(
    getNativeExtensions()['cn.vexo.resource.ResourceRuntime'],
    () => import('./resourceUpdate/resourceUpdate'),
    use,
  )

const usePackageUpdate = (use: (module: typeof import('./packageUpdate')) => unknown) =>
  useNativeCode(getAppInfo().versionName, () => import('./packageUpdate'), use)

const useDeepLinks = (use: (module: typeof import('./deepLinks')) => unknown) =>
  useNativeCode(getNativeExtensions().launch, () => import('./deepLinks'), use)

/** An error's text may quote an address or a header, and with it a code or a token. */
const withoutSecrets = (text: string) =>
  text.replace(/Bearer \S+/gi, 'Bearer …').replace(/(\/[^\s?#]*)[?#][^\s'")]*/g, '$1')

/** For the errors of components, which do not reach the window. */
export function reportComponentError(error: unknown, _component: unknown, info: string): void {
  const message = (error as Error | undefined)?.message || String(error)
  analytics.custom('error', { msg: withoutSecrets(message), info })
  if (import.meta.env.DEV) throw error
  console.error(error)
}

export function reportMissingPage(address: string): void {
  analytics.custom('page_not_found', { path: address.split('?')[0] })
}

/** Asks what the app may offer now, and leaves a page that it no longer may. */
async function refreshConfig(): Promise<void> {
  showMaintenanceNotice(await refreshClientConfig())
  await guardCurrentPage()
}

function showApp(): void {
  setClientConfigForeground(true)
  void loadBrandConfig()
  void refreshConfig()
  usePackageUpdate((updates) => {
    updates.setAppForeground(true)
    return updates.checkAppVersion()
  })
  useResourceUpdate((updates) => updates.startHealthTimer(() => currentPagePath() !== ''))
  useDeepLinks((links) => links.resumeDeepLinks())
}

function hideApp(): void {
  setClientConfigForeground(false)
  usePackageUpdate((updates) => updates.setAppForeground(false))
  useResourceUpdate((updates) => updates.stopHealthTimer())
  void analytics.flushNow()
}

let isFollowingApp = false

/** The app comes and goes for as long as it runs, whatever its pages do. */
function followApp(): void {
  if (isFollowingApp) return
  isFollowingApp = true
  installActivityInterceptors()
  appShown.on(showApp)
  appHidden.on(hideApp)
  appFailed.on((message) => {
    useResourceUpdate((updates) => updates.markResourceUnhealthy())
    analytics.custom('error', { msg: withoutSecrets(message), source: 'app' })
  })
  promiseFailed.on(() => useResourceUpdate((updates) => updates.markResourceUnhealthy()))
}

/** What must be there before the first page opens. */
export function prepareLaunch(launchPage: string): void {
  followApp()
  installRouteGuards(launchPage)
  interceptNavigation((address) => {
    const [path] = address.split('?')
    if (path) analytics.pageView(path)
    captureReferrerOf(address)
    return undefined
  })
}

/** The rest, which the first page does not wait for. The query is that of the address that started the app. */
export function launchApp(query: Query): void {
  useResourceUpdate((updates) => updates.startResourceUpdate())
  void exchangeHandoffCode(query)
  captureReferrer(query)
  useDeepLinks((links) => links.startDeepLinks())
  showApp()
}
