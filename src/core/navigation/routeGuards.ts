import { awaitClientConfig } from '@/core/config/configRefresh'
import { isPageFlagAllowed, isPathModuleEnabled, isRouteAllowed } from '@/core/config/gates'
import { wait } from '@/core/page/wait'
import { toast } from '@/platform/dialogs'
import { currentPagePath, interceptNavigation, relaunchPage } from './navigation'
import { entryPage } from './pageRegistry'

/** Keeps closed pages closed, also the one that the app was opened on. */
export function installRouteGuards(launchPage = ''): void {
  interceptNavigation((address, kind) => {
    if (kind === 'switchTab' || isRouteAllowed(address)) return
    void toast('当前功能暂不开放')
    return false
  })
  if (launchPage) void guardLaunchPage(launchPage)
}

async function guardLaunchPage(address: string): Promise<void> {
  if (isPageFlagAllowed(address)) return
  await awaitClientConfig() // what has just been started knows nothing yet
  if (isPageFlagAllowed(address)) return
  await wait(50)
  for (let checks = 0; checks < 40 && !currentPagePath(); checks++) await wait(50)
  if (!isPageFlagAllowed(currentPagePath() || address)) await relaunchPage(entryPage) // unless they have gone on
}

/** Leaves a page whose module has been closed. At start the page may still be on its way. */
export async function guardCurrentPage(retries = 20): Promise<void> {
  for (let left = retries; left > 0 && !currentPagePath(); left--) await wait(50)
  if (isPathModuleEnabled(currentPagePath())) return
  void toast('该板块暂未开放')
  await relaunchPage(entryPage)
}
