import { requestTimeoutMs } from '@/core/config/buildSettings'
import { isOperationAllowed } from '@/core/config/gates'
import { type PagedResult, RequestError } from '@/core/server/apiAnswer'
import type { RequestOptions } from '@/core/server/requestClient'
import { sendPurchaseCall } from './channel'
import { isSandboxUseAllowed } from './endpoints'
import {
  assertSandboxIdentityCurrent,
  getSandboxBearer,
  isSandboxIdentityCurrent,
  type SandboxIdentity,
} from './identities'

/** Sends a call of somebody with test purchases to the service that knows these. The ordinary one is never asked. */
export async function requestSandboxUse(
  identity: SandboxIdentity,
  address: string,
  options: Omit<RequestOptions, 'headers' | 'authMode'>,
): Promise<unknown> {
  const { method = 'GET', body, timeout = requestTimeoutMs, paged = false, guard, beforeSend } = options
  if (!isSandboxUseAllowed(address, method)) throw new RequestError('此用途尚未接通独立沙盒，未请求正式服务')
  if (!isOperationAllowed(address, method, body)) throw new RequestError('当前暂停新业务')

  const service = identity.kind === 'GUEST' ? '/apple-iap/sandbox/guest/use' : '/apple-iap/sandbox/use'
  const { status, envelope, isSuccess } = await sendPurchaseCall({
    address: service + address,
    method,
    body,
    timeout,
    getAuthorization: () => getSandboxBearer(identity),
    isCurrent: () => (guard?.() ?? true) && isSandboxIdentityCurrent(identity),
    beforeSend,
    lostText: '独立沙盒请求结果待核，请核对原请求，勿重复发送',
  })
  if (isSuccess) return unwrapSandboxResult(identity, envelope.data, paged)
  throw new RequestError(envelope.message || '独立沙盒使用结果待核，未请求正式服务', status, envelope.code)
}

const listKeys = [
  'rows',
  'items',
  'list',
  'data',
  'courses',
  'products',
  'members',
  'withdrawals',
  'circles',
  'users',
  'backups',
  'entries',
]

/** What the ordinary service would have answered. */
function unwrapSandboxResult(identity: SandboxIdentity, data: unknown, paged: boolean): unknown {
  assertSandboxIdentityCurrent(identity)
  const { environment, ledgerScope, testOnly, accountReference, result } = Object(data)
  const isSandbox =
    environment === 'Sandbox' &&
    ledgerScope === 'SANDBOX' &&
    testOnly === true &&
    accountReference === identity.accountReference &&
    Object.hasOwn(Object(data), 'result')
  if (!isSandbox) throw new RequestError('无法确认独立沙盒权益结果，未采用正式数据')

  const { total, page, pageSize, _paginated } = Object(result)
  const list: unknown[] | undefined = Array.isArray(result)
    ? result
    : Object(result)[listKeys.find((key) => Array.isArray(Object(result)[key])) ?? '']
  if (paged) {
    if (!list) throw new RequestError('独立沙盒分页格式待核，未以空列表替代')
    return {
      items: list,
      total: total ?? list.length,
      page: page ?? 1,
      pageSize: pageSize ?? list.length,
    } satisfies PagedResult
  }
  const isPage =
    _paginated === true ||
    (typeof total === 'number' && (typeof page === 'number' || typeof pageSize === 'number'))
  return list && isPage ? list : result
}
