import { apiBasePath, apiOrigin, buildRequestHeaders, requestTimeoutMs } from '@/core/config/buildSettings'
import { isOperationAllowed } from '@/core/config/gates'
import { isGuestAllowedPath, isSandboxRoutedPath } from '@/core/purchaseIdentity/endpoints'
import {
  getProductionGuestSession,
  isGuestSessionCurrent,
  type ProductionGuestSession,
  renewGuestSession,
} from '@/core/purchaseIdentity/guestSession'
import { getSandboxIdentity } from '@/core/purchaseIdentity/identities'
import { requestSandboxUse } from '@/core/purchaseIdentity/sandboxUse'
import {
  createSessionChangedError,
  getAccessToken,
  getAccountRevision,
  getCurrentUserId,
} from '@/core/session/session'
import { type AuthMode, recoverSession } from '@/core/session/sessionRenewal'
import { toast } from '@/platform/dialogs'
import { createEvent } from '@/platform/events'
import { sendRequest } from '@/platform/http'
import {
  getNetworkErrorText,
  isShortOfCoins,
  type PagedResult,
  RequestError,
  toEnvelope,
  toPage,
  withoutNulls,
} from './apiAnswer'
import { path } from './path'
import { needRecord, needResult } from './recordReader'

export type Method = 'GET' | 'POST' | 'PUT' | 'DELETE'

export interface RequestOptions {
  method?: Method
  body?: unknown
  headers?: Record<string, string>
  /** In milliseconds. */
  timeout?: number
  authMode?: AuthMode
  /** Resolves a `PagedResult` instead of the bare data. */
  paged?: boolean
  /** Once it answers false, the call is not sent, or its answer dropped. */
  guard?: () => boolean
  /** Called once, right before the request leaves. */
  beforeSend?: () => void
}

/** A call has failed; a status of 0 says that there was no answer. */
export const requestFailed = createEvent<{ address: string; status: number; code?: number | string }>()

/** The parts of `address` that come from outside are encoded with `path`. */
export async function requestJson<T = unknown>(address: string, options: RequestOptions = {}): Promise<T> {
  const answer = send(address, options, {})
  return answer.catch((error) => {
    if (isShortOfCoins(error)) offerCoins()
    throw error
  }) as Promise<T>
}

/** The prompt asks the server itself, and so stands on this file. */
const offerCoins = () =>
  void import('@/core/purchaseIdentity/recharge').then((recharge) => recharge.showRechargePrompt())

/** The configuration comes through this file as well. */
const awaitConfig = () =>
  import('@/core/config/configRefresh').then(({ awaitClientConfig }) => awaitClientConfig())

interface Attempt {
  /** A read is sent again once when the connection was lost. That says nothing about its token. */
  isRetry?: boolean
  /** The call is sent again because its token was refused; it renews none a second time. */
  isReplay?: boolean
  /** The call runs on what a guest has bought. */
  guest?: ProductionGuestSession
}

async function send(address: string, options: RequestOptions, attempt: Attempt): Promise<unknown> {
  const { method = 'GET', body, timeout = requestTimeoutMs, paged, guard } = options
  const { isRetry = false, isReplay = false } = attempt
  const isFirst = !isRetry && !isReplay
  if (guard?.() === false) throw createSessionChangedError()
  const isAuthorized = Object.keys(options.headers ?? {}).some(
    (name) => name.toLowerCase() === 'authorization',
  )

  const sandbox = getSandboxIdentity()
  if (sandbox && isSandboxRoutedPath(address)) {
    if (isAuthorized) throw new RequestError('独立沙盒数字用途不能附带其他身份凭据')
    return requestSandboxUse(sandbox, address, options)
  }
  const mayBeGuest = isFirst && !isAuthorized && isGuestAllowedPath(address, method)
  const guest = attempt.guest ?? (mayBeGuest ? getProductionGuestSession() : undefined)

  await Promise.resolve() // the caller holds its promise before anything leaves
  const revision = getAccountRevision()
  const token = getAccessToken()
  const userId = getCurrentUserId()
  const assertCurrent = () => {
    // What another tab has stored can be read before this one is told of it.
    if (userId && (getCurrentUserId() || userId) !== userId) throw createSessionChangedError()
    const isCurrent =
      guard?.() !== false && revision === getAccountRevision() && (!guest || isGuestSessionCurrent(guest))
    if (!isCurrent) throw createSessionChangedError()
  }
  assertCurrent()
  if (!isOperationAllowed(address, method, body)) {
    await awaitConfig() // the app may just not know yet that it is open
    assertCurrent()
    if (!isOperationAllowed(address, method, body)) {
      void toast('当前暂停新业务，历史服务仍可访问')
      throw new RequestError('当前暂停新业务')
    }
  }
  if (isFirst) options.beforeSend?.()

  const url = apiOrigin + apiBasePath + address
  const headers = buildRequestHeaders({
    ...options.headers,
    ...(guest && { Authorization: `Bearer ${guest.accessToken}` }),
  })
  const answer = await sendRequest({ url, method, headers, body, timeout }).catch((error: Error) => error)
  assertCurrent()
  if (answer instanceof Error) {
    if (method === 'GET' && !isRetry && !guard)
      return send(address, options, { isRetry: true, isReplay, guest })
    requestFailed.emit({ address, status: 0 })
    const text = getNetworkErrorText(answer.message, '网络连接失败，请检查网络后重试')
    throw new RequestError(text, undefined, undefined, { cause: answer })
  }

  const { status } = answer
  const envelope = toEnvelope(answer.data)
  if (status === 401 && guest) {
    if (isReplay) throw new RequestError('访客权益认证已失效，请保留原购买凭据后恢复')
    return send(address, options, { isRetry, isReplay: true, guest: await renewGuestSession(guest) })
  }
  if (status === 401) {
    if (isLoginPath(address)) throw new RequestError(envelope.message || '账号或验证码错误')
    // A visitor is asked to sign in by what they do, never by what a page reads.
    const { authMode = method === 'GET' && !token ? 'silent' : 'redirect' } = options
    await recoverSession(token, isReplay, assertCurrent, authMode)
    return send(address, options, { isRetry, isReplay: true })
  }
  if (envelope.code === 200) return paged ? toPage(envelope) : envelope.data
  requestFailed.emit({ address, status, code: envelope.code })
  throw new RequestError(envelope.message || `请求失败(${status})`, status, envelope.code)
}

const isLoginPath = (address: string) =>
  /auth\/(login|send-code|register|reset-password)|login\/(sms|wechat|password)/.test(address)

type Headers = Record<string, string>

/** What is read is shown, and so comes without nulls. */
const read = async <T>(address: string, options: RequestOptions) =>
  withoutNulls(await requestJson(address, options)) as T

export const getJson = <T = unknown>(address: string, headers?: Headers) => read<T>(address, { headers })

/** For what the person did not ask for: an ended session does not send them to sign in. */
export const getJsonSilent = <T = unknown>(address: string, headers?: Headers) =>
  read<T>(address, { headers, authMode: 'silent' })

/** Asks for one thing, such as an order or one's wallet. An answer without it is refused, not shown as an empty one. */
export const getRecord = async <T extends object = Record<string, unknown>>(address: string) =>
  withoutNulls(needRecord(await requestJson(address))) as T

export const getJsonPage = <T = unknown>(address: string, headers?: Headers) =>
  read<PagedResult<T>>(address, { headers, paged: true })

export const postJson = <T = unknown>(address: string, body?: unknown, headers?: Headers, timeout?: number) =>
  requestJson<T>(address, { method: 'POST', body, headers, timeout })

export const postJsonSilent = <T = unknown>(
  address: string,
  body?: unknown,
  headers?: Headers,
  timeout?: number,
) => requestJson<T>(address, { method: 'POST', body, headers, timeout, authMode: 'silent' })

export const putJson = <T = unknown>(address: string, body?: unknown, headers?: Headers) =>
  requestJson<T>(address, { method: 'PUT', body, headers })

/** As `postJson`, for a page that goes on with the answer. */
export const postForResult = async <T extends object>(...call: Parameters<typeof postJson>) =>
  needResult(await postJson(...call)) as T

export const putForResult = async <T extends object>(...call: Parameters<typeof putJson>) =>
  needResult(await putJson(...call)) as T

export const deleteJson = <T = unknown>(address: string, body?: unknown, headers?: Headers) =>
  requestJson<T>(address, { method: 'DELETE', body, headers })

/** Reads a lesson's content, or writes how far the person has come in it. */
export async function requestChapter<T = unknown>(
  chapterId: string,
  method: 'GET' | 'PUT',
  body: unknown,
  guard: () => boolean,
): Promise<T> {
  if (!chapterId || !guard()) throw createSessionChangedError()
  const address = path`/courses/chapters/${chapterId}/${method === 'GET' ? 'content' : 'progress'}`
  return requestJson<T>(address, { method, body, authMode: 'silent', guard })
}
