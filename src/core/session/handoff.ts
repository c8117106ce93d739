import { apiBasePath, apiOrigin } from '@/core/config/buildSettings'
import { restartPages } from '@/core/navigation/navigation'
import { confirm } from '@/platform/dialogs'
import { sendRequest } from '@/platform/http'
import { parseAddress } from '@/platform/pageStack/address'
import {
  clearSession,
  getAccessToken,
  getAccountRevision,
  getRefreshToken,
  setSessionTokens,
} from './session'

interface HandoffAnswer {
  code?: number
  data?: { accessToken?: unknown; refreshToken?: string }
}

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
  const session = [getAccountRevision(), getAccessToken(), getRefreshToken()].join()
  const isCurrent = () => session === [getAccountRevision(), getAccessToken(), getRefreshToken()].join()

  if (getAccessToken()) {
    const agreed = await confirm({
      title: '切换登录账号？',
      message: '这个链接会登录另一个账号。当前账号将退出，本机上属于它的草稿和排盘记录也会清除。',
      confirmText: '切换账号',
      cancelText: '保持当前账号',
      isDangerous: true,
    })
    if (!agreed || !isCurrent()) return
  }

  try {
    const { status, data } = await sendRequest({
      url: `${apiOrigin}${apiBasePath}/auth/handoff/exchange`,
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: { code },
      timeout: 15_000,
    })
    const { code: outcome, data: tokens } = Object(data) as HandoffAnswer
    if (!isCurrent() || ![200, 201].includes(status) || outcome !== 200) return
    if (typeof tokens?.accessToken !== 'string' || !tokens.accessToken) return
    clearSession({ preserveLoginRedirect: true })
    setSessionTokens(tokens.accessToken, tokens.refreshToken)
    restartPages()
  } catch {
    // the person stays as signed in, or out, as before
  }
}
