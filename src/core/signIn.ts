import { writeStorage } from '@/platform/storage'
import { currentPagePath, navigate } from './navigation'

/** Opens the sign-in page; the person then comes back to this page. */
export function goToLogin(): void {
  writeStorage('login:redirect', currentPagePath())
  navigate('/pkg-auth/login/index')
}
