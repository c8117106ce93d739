import { currentPagePath, navigate, relaunchPage } from '@/core/navigation/navigation'
import { writeStorage } from '@/platform/storage'
import { clearSession, getAccessToken } from './session'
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

/** A visitor has no session to end, and keeps their charts and drafts. */
export function endSession(): void {
  if (getAccessToken()) clearSession({ preserveLoginRedirect: true })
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
