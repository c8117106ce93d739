import { getPurchaseAccessToken } from '@/core/purchaseIdentity/identities'
import { askToSignIn } from '@/core/session/signIn'

/**
 * True for whoever has an account or has bought as a guest. Anybody else is told why they should sign in. After that
 * the page is opened anew from its address, so `keepPlace` may first write there where the person is.
 */
export function requireSession(reason: string, keepPlace?: () => void): boolean {
  if (getPurchaseAccessToken()) return true
  keepPlace?.()
  void askToSignIn(reason)
  return false
}
