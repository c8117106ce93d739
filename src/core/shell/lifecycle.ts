import { loadBrandConfig } from '@/core/config/brandConfig'
import { probeChartRuntimeMode } from '@/core/config/chartRuntime'
import {
  awaitClientConfig,
  refreshClientConfig,
  setClientConfigForeground,
  showMaintenanceNotice,
} from '@/core/config/configRefresh'
import { currentPagePath, interceptNavigation } from '@/core/navigation/navigation'
import { guardCurrentPage, installRouteGuards } from '@/core/navigation/routeGuards'
import { requestFailed } from '@/core/server/requestClient'
import { exchangeHandoffCode, loadMissingUser } from '@/core/session/handoff'
import { followOtherTabs } from '@/core/session/otherTabs'
import { captureReferrer, captureReferrerOf } from '@/core/session/referral'
import { appFailed, promiseFailed } from '@/platform/appErrors'
import { appHidden, appShown } from '@/platform/appVisibility'
import { getNativeExtensions } from '@/platform/native/extensions'
import { networkChanged } from '@/platform/network'
import type { Query } from '@/platform/pageStack/address'
import { getAppInfo } from '@/platform/system'
import { analytics, reportApiError } from './analytics'
import { installActivityInterceptors } from './appActivity'

/** For code that only a native shell needs: it is fetched only there, and what goes wrong in it is not shown. */
const inShell =
  <Module>(isNeeded: () => unknown, load: () => Promise<Module>) =>
  (use: (module: Module) => unknown): void => {
    if (!isNeeded()) return
    load()
      .then(use)
      .catch(() => {})
  }

const withResourceUpdate = inShell(
  () => getNativeExtensions()['cn.vexo.resource.ResourceRuntime'],
  () => import('./resourceUpdate/resourceUpdate'),
)
const withPackageUpdate = inShell(
  () => getAppInfo().versionName,
  () => import('./packageUpdate'),
)
const withDeepLinks = inShell(
  () => getNativeExtensions().launch,
  () => import('@/core/navigation/deepLinks'),
)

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
  await awaitClientConfig()
  showMaintenanceNotice()
  await guardCurrentPage()
}

function showApp(): void {
  setClientConfigForeground(true)
  void loadBrandConfig()
  void refreshConfig()
  void loadMissingUser()
  void probeChartRuntimeMode()
  withPackageUpdate((updates) => {
    updates.setAppForeground(true)
    return updates.checkAppVersion()
  })
  withResourceUpdate((updates) => updates.startHealthTimer(() => currentPagePath() !== ''))
  withDeepLinks((links) => links.resumeDeepLinks())
}

function hideApp(): void {
  setClientConfigForeground(false)
  withPackageUpdate((updates) => updates.setAppForeground(false))
  withResourceUpdate((updates) => updates.stopHealthTimer())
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
  networkChanged.on((type) => {
    if (type === 'none') return
    void refreshClientConfig() // what closed for want of an answer may open again
    void loadMissingUser()
  })
  appFailed.on((message) => {
    withResourceUpdate((updates) => updates.markResourceUnhealthy())
    analytics.custom('error', { msg: withoutSecrets(message), source: 'app' })
  })
  requestFailed.on(({ address, status, code }) => reportApiError(address, status, code))
  promiseFailed.on(() => withResourceUpdate((updates) => updates.markResourceUnhealthy()))
}

/** What must be there before the first page opens. The query is that of the address that started the app. */
export function prepareLaunch(launchPage: string, query: Query): void {
  followApp()
  followOtherTabs()
  captureReferrer(query) // the first page already shows what the referrer has pinned
  void refreshClientConfig() // the answer is on its way while the page's code still loads
  installRouteGuards(launchPage)
  interceptNavigation((address) => {
    const [path] = address.split('?')
    if (path) analytics.pageView(path)
    captureReferrerOf(address)
    return undefined
  })
}

/** The rest, which the first page does not wait for. */
export function launchApp(query: Query): void {
  withResourceUpdate((updates) => updates.startResourceUpdate())
  void exchangeHandoffCode(query)
  withDeepLinks((links) => links.startDeepLinks())
  showApp()
}
