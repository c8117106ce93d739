import { relaunchPage } from '@/core/navigation/navigation'
import { entryPage, knownPagePaths } from '@/core/navigation/pageRegistry'
import { resolveRoute } from '@/core/navigation/webPaths'
import { getJson } from '@/core/server/requestClient'
import {
  getAccessToken,
  getCurrentUser,
  type SessionUser,
  setAccessToken,
  setRefreshToken,
  storeCurrentUser,
  suspendSession,
} from '@/core/session/session'
import { loginRedirectKey } from '@/core/session/storageKeys'
import { toast } from '@/platform/dialogs'
import { readStorage, removeStorage } from '@/platform/storage'
import type { LoginResult } from './authApi'
import { getInterestGuideState, type InterestGuideState, syncInterestState, watchPerson } from './interests'

/** The one page beside those of the sign-in that sends people to sign in, to go on there with a guest's purchases. */
const guestLinkPage = '/pkg-auth/guest-account-link/index'

/**
 * The page that a stored return target names, when it is one of ours and none of the sign-in pages; else an empty text.
 */
export function sanitizeLoginRedirect(target: unknown): string {
  if (typeof target !== 'string' || target.length > 2048) return ''
  // biome-ignore lint/suspicious/noControlCharactersInRegex: they are what is looked for
  if (!/^\/(?!\/)/.test(target) || /[\\\s#\x00-\x1f]/.test(target)) return ''
  const [asked] = target.split('?')
  if (asked.includes('%') || asked.split('/').some((segment) => segment === '.' || segment === '..'))
    return ''

  const resolved = resolveRoute(target)
  const [path] = resolved.split('?')
  const isSignInPage = path.startsWith('/pkg-auth/') && path !== guestLinkPage
  return knownPagePaths.has(path) && !isSignInPage ? resolved : ''
}

/** Leads back to the page that asked for the sign-in, or home. */
export function finishLoginRedirect(): Promise<void> {
  const target = sanitizeLoginRedirect(readStorage(loginRedirectKey))
  removeStorage(loginRedirectKey)
  return relaunchPage(target || entryPage, entryPage)
}

/** Signs the person of a successful sign-in in on this device; false when there is none. Then comes `finishLogin`. */
export function installSession({ success, data }: LoginResult): boolean {
  if (!success || !data?.token) return false
  suspendSession()
  setAccessToken(data.token)
  setRefreshToken(data.refreshToken)
  storeCurrentUser(data.user)
  return true
}

/** After a sign-in: new people choose their interests first, all others go on where they were. */
export async function finishLogin(): Promise<void> {
  const userId = getCurrentUser()?.id
  if (!getAccessToken() || !userId) return
  const isSamePerson = watchPerson()

  if (!sanitizeLoginRedirect(readStorage(loginRedirectKey))) removeStorage(loginRedirectKey)

  let state = getInterestGuideState(getCurrentUser())
  if (state === 'unknown') state = await fetchInterestState(userId, isSamePerson)
  if (!isSamePerson()) return
  if (state === 'pending') return void relaunchPage('/pkg-auth/welcome/index')
  await (state === 'unknown' ? goOnWithoutInterests() : finishLoginRedirect())
}

/** Nobody is kept from their page because the interests cannot be read or saved. */
export function goOnWithoutInterests(): Promise<void> {
  void toast('兴趣设置暂不可用，可稍后在个人资料中设置')
  return finishLoginRedirect()
}

async function fetchInterestState(userId: string, isSamePerson: () => boolean): Promise<InterestGuideState> {
  try {
    const user = await getJson<SessionUser | null>('/auth/me')
    const isTheirs = isSamePerson() && user?.id === userId && syncInterestState(user)
    return isTheirs ? getInterestGuideState(user) : 'unknown'
  } catch {
    return 'unknown'
  }
}
