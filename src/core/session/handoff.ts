import { apiBasePath, apiOrigin } from '@/core/config/buildSettings'
import { toEnvelope } from '@/core/server/apiAnswer'
import { getJsonSilent } from '@/core/server/requestClient'
import { confirm, toast } from '@/platform/dialogs'
import { sendRequest } from '@/platform/http'
import { parseAddress } from '@/platform/pageStack/address'
import {
  getAccessToken,
  getAccountRevision,
  getCurrentUserId,
  type SessionUser,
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
 * Signs in with the one-time code of a link, once the person has agreed: anybody can send a link, and read later what is
 * done in the account that it opens. Never rejects.
 */
export async function exchangeHandoffCode(query: { handoff?: string }): Promise<void> {
  const code = query.handoff
  if (!code) return
  const isSwitch = getAccessToken() !== ''

  // A token that is renewed meanwhile makes no other person.
  const describeSession = () => [getAccountRevision(), getAccessToken() !== ''].join()
  const session = describeSession()
  const answer = await callServer('POST', '/auth/handoff/exchange', { body: { code } })
  if (session !== describeSession()) return

  const tokens = answer && readTokens(answer)
  if (!tokens) {
    const isRefused = answer && answer.status < 500
    if (isSwitch) void toast(`${isRefused ? '登录链接已失效' : '网络连接失败'}，未切换账号`)
    return
  }
  const isAgreed = await agreeToSignIn(await fetchName(tokens.accessToken), isSwitch)
  if (!isAgreed || session !== describeSession()) return
  suspendSession()
  setSessionTokens(tokens.accessToken, tokens.refreshToken)
  await loadMissingUser()
  await reopenSignedIn()
}

/** Undefined when there was no answer. */
const callServer = (
  method: string,
  path: string,
  { headers = {}, body }: { headers?: object; body?: object },
) =>
  sendRequest({
    url: `${apiOrigin}${apiBasePath}${path}`,
    method,
    headers: { 'Content-Type': 'application/json', ...headers },
    body,
    timeout: 15_000,
  }).catch(() => undefined)

/** The account is not signed in to yet, so its token goes with this one call. */
async function fetchName(accessToken: string): Promise<string> {
  const answer = await callServer('GET', '/auth/me', { headers: { Authorization: `Bearer ${accessToken}` } })
  const { nickname } = Object(toEnvelope(answer?.data).data) as SessionUser
  return nickname ? `「${nickname}」` : '另一个账号'
}

const agreeToSignIn = (name: string, isSwitch: boolean) =>
  confirm(
    isSwitch
      ? {
          title: '切换登录账号？',
          message: `这个链接会登录${name}。当前账号将退出，它在本机上的草稿和排盘记录会保留到它下次登录。`,
          confirmText: '切换账号',
          cancelText: '保持当前账号',
          isDangerous: true,
        }
      : {
          title: '用这个链接登录？',
          message: `将登录${name}。如果这不是你本人的账号，请不要登录：你在其中填写的内容，对方都能看到。`,
          confirmText: '登录这个账号',
          cancelText: '暂不登录',
        },
  )

/** A link brings tokens alone, and nothing can be bought without knowing for whom. Never rejects. */
export async function loadMissingUser(): Promise<void> {
  if (!getAccessToken() || getCurrentUserId()) return
  await getJsonSilent('/auth/me').then(storeCurrentUser, () => {}) // asked again when the app is shown or online
}
