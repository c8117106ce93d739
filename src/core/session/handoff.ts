import { apiBasePath, apiOrigin } from '@/core/config/buildSettings'
import { getJsonSilent } from '@/core/server/requestClient'
import { confirm, toast } from '@/platform/dialogs'
import { sendRequest } from '@/platform/http'
import { parseAddress } from '@/platform/pageStack/address'
import {
  getAccessToken,
  getAccountRevision,
  getCurrentUserId,
  setSessionTokens,
  storeCurrentUser,
  suspendSession,
} from './session'
import { readTokens } from './sessionRenewal'
import { reopenSignedIn } from './signIn'

/** A code opens one session, so it must not stay in an address that can be shared or opened again. */
export function withoutHandoff(address: string): string {
  const [path, query] = address.split(/\?(.*)/s)
  if (!query) return address
  const rest = query.split('&').filter((pair) => parseAddress(`?${pair}`).query.handoff === undefined)
  return rest.length ? `${path}?${rest.join('&')}` : path
}

/**
 * Signs in with the one-time code of a link. Whoever is signed in already is asked first: anybody can send a link, and
 * the code may belong to another account. Never rejects.
 */
export async function exchangeHandoffCode(query: { handoff?: string }): Promise<void> {
  const code = query.handoff
  if (!code) return
  const isSwitch = getAccessToken() !== ''
  if (isSwitch && !(await agreeToSwitch())) return

  // A token that is renewed meanwhile makes no other person.
  const describeSession = () => [getAccountRevision(), getAccessToken() !== ''].join()
  const session = describeSession()
  const answer = await sendRequest({
    url: `${apiOrigin}${apiBasePath}/auth/handoff/exchange`,
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: { code },
    timeout: 15_000,
  }).catch(() => undefined)
  if (session !== describeSession()) return

  const tokens = answer && readTokens(answer)
  if (!tokens) {
    const isRefused = answer && answer.status < 500
    if (isSwitch) void toast(`${isRefused ? '登录链接已失效' : '网络连接失败'}，未切换账号`)
    return
  }
  suspendSession()
  setSessionTokens(tokens.accessToken, tokens.refreshToken)
  await loadMissingUser()
  await reopenSignedIn()
}

const agreeToSwitch = () =>
  confirm({
    title: '切换登录账号？',
    message: '这个链接会登录另一个账号。当前账号将退出，它在本机上的草稿和排盘记录会保留到它下次登录。',
    confirmText: '切换账号',
    cancelText: '保持当前账号',
    isDangerous: true,
  })

/** A link brings tokens alone, and nothing can be bought without knowing for whom. Never rejects. */
export async function loadMissingUser(): Promise<void> {
  if (!getAccessToken() || getCurrentUserId()) return
  await getJsonSilent('/auth/me').then(storeCurrentUser, () => {}) // asked again when the app is shown or online
}
