import { currentPagePath, navigate, relaunchPage, restartPages } from '@/core/navigation/navigation'
import { entryPage } from '@/core/navigation/pageRegistry'
import { confirm } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { getAccessToken, suspendSession } from './session'
import { loginRedirectKey } from './storageKeys'

const loginPage = '/pkg-auth/login/index'

/** After signing in the person comes back to the page that is on top now. */
function rememberPage(): void {
  const page = currentPagePath()
  if (page && !page.startsWith('/pkg-auth/')) writeStorage(loginRedirectKey, page)
}

/** Opens the sign-in page; the person then comes back to this page. */
export function goToLogin(): void {
  rememberPage()
  navigate(loginPage)
}

/** After a sign-in by a link. Its page may have asked for one meanwhile, and is then come back to. */
export async function reopenSignedIn(): Promise<void> {
  await restartPages()
  if (!currentPagePath().startsWith(loginPage)) return
  const page = readStorage(loginRedirectKey, entryPage)
  removeStorage(loginRedirectKey)
  await relaunchPage(page, entryPage)
}

/** A visitor has no session to end, and keeps their charts and drafts. */
export function endSession(): void {
  if (getAccessToken()) suspendSession()
}

let reloginThrottle = false

/** Signs the person out and asks them to sign in again; they then come back to this page. */
export function redirectToLogin(): void {
  endSession()
  if (reloginThrottle) return
  reloginThrottle = true
  rememberPage()
  void relaunchPage(loginPage).then(() => {
    setTimeout(() => (reloginThrottle = false), 1500) // the calls of the closed pages still fail
  })
}

/** Says what signing in is good for, and leads there if the person agrees. */
export async function askToSignIn(message: string, title = '需要登录'): Promise<void> {
  if (await confirm({ title, message, confirmText: '去登录' })) goToLogin()
}
