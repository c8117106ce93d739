import { apiBasePath, apiOrigin, requestTimeoutMs } from '@/core/config/buildSettings'
import { RequestError, toEnvelope } from '@/core/server/apiAnswer'
import { createSingleFlight } from '@/core/server/singleFlight'
import { sendRequest } from '@/platform/http'
import {
  createSessionChangedError,
  getAccessToken,
  getAccountRevision,
  getRefreshToken,
  setSessionTokens,
} from './session'
import { endSession, redirectToLogin } from './signIn'

/** What happens when the session has ended: the person is sent to sign in, or the call goes on without a session. */
export type AuthMode = 'redirect' | 'silent'

/** After a 401: resolves when the call may be sent once more. */
export async function recoverSession(
  refusedToken: string,
  isReplay: boolean,
  assertCurrent: () => void,
  authMode: AuthMode = 'redirect',
): Promise<void> {
  if (refusedToken && !isReplay) {
    const outcome = await renewSession(refusedToken)
    // Another call may have been first to end the session. A silent one goes on without it all the same.
    if (outcome === 'auth-fail' && authMode === 'silent' && !getAccessToken()) return
    if (outcome === 'session-changed') throw createSessionChangedError()
    assertCurrent()
    if (outcome === 'ok') return
    if (outcome === 'network-fail') throw new RequestError('网络连接超时，请稍后重试')
    if (authMode === 'silent') return endSession()
  }
  handleAuthFailure(authMode)
  throw new RequestError('未登录或登录已过期')
}

/**
 * For the calls that send their token themselves and exactly once, as purchases do. A refused token means that the server
 * has not looked at the call, so it may be sent again with a new one.
 */
export async function sendWithRenewal<T>(send: () => Promise<T>, assertCurrent: () => void): Promise<T> {
  const token = getAccessToken()
  try {
    return await send()
  } catch (error) {
    if (!(error instanceof RequestError) || error.status !== 401) throw error
    await recoverSession(token, false, assertCurrent)
    return send()
  }
}

/** When the server knows no session that the call could be made with. */
export function handleAuthFailure(authMode: AuthMode): void {
  if (authMode === 'redirect') redirectToLogin()
  else endSession()
}

export type RefreshOutcome = 'ok' | 'auth-fail' | 'network-fail' | 'session-changed'

const refreshInFlight = createSingleFlight<RefreshOutcome>()

/** Renews the access token. All who ask while it is under way share one call to the server. */
export function refreshAccessToken(): Promise<RefreshOutcome> {
  const session = identifySession()
  return refreshInFlight(session, () => sendRefresh(session))
}

/** For a call whose token was refused: another call may have renewed it since. */
const renewSession = async (refusedToken: string): Promise<RefreshOutcome> =>
  getAccessToken() && getAccessToken() !== refusedToken ? 'ok' : refreshAccessToken()

const identifySession = () => JSON.stringify([getAccountRevision(), getAccessToken(), getRefreshToken()])

async function sendRefresh(session: string): Promise<RefreshOutcome> {
  const refreshToken = getRefreshToken()
  if (!refreshToken) return 'auth-fail'
  const answer = await sendRequest({
    url: `${apiOrigin}${apiBasePath}/auth/refresh`,
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: { refreshToken },
    timeout: requestTimeoutMs,
  }).catch(() => undefined)
  if (session !== identifySession()) return 'session-changed'
  // A server that is down has not refused the token, and signing out would cost the person their drafts.
  if (!answer || answer.status >= 500) return 'network-fail'

  const { code, data } = toEnvelope(answer.data)
  const tokens = Object(data) as { accessToken?: string; refreshToken?: string }
  if (![200, 201].includes(answer.status) || code !== 200 || !tokens.accessToken) return 'auth-fail'
  setSessionTokens(tokens.accessToken, tokens.refreshToken)
  return 'ok'
}
