import { onScopeDispose } from 'vue'
import { getAccountRevision, onSessionChange } from './session'

/** Tells a page, once, that somebody else is signed in now, or nobody. A renewed token is no such change. */
export function useAccountChange(follow: () => unknown): void {
  let account = getAccountRevision()
  const check = () => {
    if (account === getAccountRevision()) return
    account = getAccountRevision()
    follow()
  }
  // A sign-in changes the session several times in a row.
  onScopeDispose(onSessionChange(() => queueMicrotask(check)))
}
