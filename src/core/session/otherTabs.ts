import { restartPages } from '@/core/navigation/navigation'
import { appShown } from '@/platform/appVisibility'
import { alert } from '@/platform/dialogs'
import { storageChangedElsewhere } from '@/platform/storageEvents'
import { createSessionChangedError, getCurrentUserId, notifyAccountChange, onSessionChange } from './session'

/** Whom the pages of this tab were opened for; empty for a visitor. */
let userOfTab = ''

function rememberUser(): void {
  userOfTab = getCurrentUserId()
}

function checkUser(): void {
  const before = userOfTab
  if (before === getCurrentUserId()) return
  notifyAccountChange()
  if (!before) return // a visitor's pages show nobody's things, and what they have typed is still theirs
  void restartPages()
  // A toast would be gone when they come back to this tab.
  void alert({ message: createSessionChangedError().message, confirmText: '我知道了' })
}

/** All tabs share one session: what was begun here for one account must not be finished for another. */
export function followOtherTabs(): void {
  rememberUser()
  onSessionChange(rememberUser)
  storageChangedElsewhere.on(checkUser)
  appShown.on(checkUser) // a tab that the browser has frozen hears nothing meanwhile
}
