import { getPurchaseAccessToken } from '@/core/purchaseIdentity/identities'
import { askToSignIn } from '@/core/session/signIn'

/** True for whoever has an account or has bought as a guest. Anybody else is told why they should sign in. */
export function requireSession(reason: string): boolean {
  if (getPurchaseAccessToken()) return true
  void askToSignIn(reason)
  return false
}
