import { onScopeDispose } from 'vue'
import { getAccountRevision, getCurrentUserId, onSessionChange } from './session'

/**
 * Tells a page, once, that somebody else is signed in now, or nobody. A renewed token is no such change, and neither is
 * a visitor who signs in, unless `orSignIn` asks for that.
 */
export function useAccountChange(follow: () => unknown, { orSignIn = false } = {}): void {
  const read = () => `${getAccountRevision()}:${orSignIn && getCurrentUserId()}`
  let account = read()
  const check = () => {
    if (account === read()) return
    account = read()
    follow()
  }
  // A sign-in changes the session several times in a row.
  onScopeDispose(onSessionChange(() => queueMicrotask(check)))
}
