import { getCurrentScope, onScopeDispose } from 'vue'
import { getAccountRevision } from '@/core/session/session'

/**
 * Guards what follows an await. Take a ticket before, and go on only while it is valid: no newer one has been taken,
 * the same person is signed in and the page is still open.
 *
 *     const takeTicket = useTicket()
 *     const isValid = takeTicket()
 *     const circle = await circleApi.fetchCircle(id)
 *     if (isValid()) show(circle)
 */
export function useTicket(): () => () => boolean {
  let newest = 0
  let isOpen = true
  if (getCurrentScope()) onScopeDispose(() => (isOpen = false))

  return () => {
    const number = ++newest
    const account = getAccountRevision()
    return () => isOpen && number === newest && account === getAccountRevision()
  }
}
