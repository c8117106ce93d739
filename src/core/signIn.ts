import { writeStorage } from '@/platform/storage'
import { currentPagePath, navigate } from './navigation'
import { loginRedirectKey } from './storageKeys'

/** Opens the sign-in page; the person then comes back to this page. */
export function goToLogin(): void {
  writeStorage(loginRedirectKey, currentPagePath())
  navigate('/pkg-auth/login/index')
}
