import { requestTimeoutMs } from '@/core/config/buildSettings'
import { isOperationAllowed } from '@/core/config/gates'
import { RequestError } from '@/core/server/apiAnswer'
import { getAccessToken, getAccountRevision } from '@/core/session/session'
import { sendPurchaseCall } from './channel'
import { matchAny } from './endpoints'
import type { LedgerScope } from './guestIdentity'

interface Permission {
  /** The token that the caller sends, and the ledger that it speaks of. */
  isMet?: (bearer: string, scope?: LedgerScope) => boolean
  /** Each as "GET /address", with the query. */
  calls: string[]
}

const directTypes =
  'SCHOOL_MEMBER|COURSE|CIRCLE|INSTITUTE_CONTENT|YUNZHU_MEMBER|YUNZHU_REPORT|BOT_PACKAGE|VOICE_MINUTES|PRACTITIONER_PRO'
const purchase = '(IAP|MEMBER_COIN|DIRECT)/{ref}'
const page = '(|?page=[0-9]{1,5})'

const permissions: Permission[] = [
  {
    calls: [
      'GET /apple-iap/(products|guest/balance)',
      'GET /apple-iap/direct/options?businessType=(YUNZHU_MEMBER|VOICE_MINUTES|PRACTITIONER_PRO)',
      `GET /apple-iap/direct/catalog?businessType=(${directTypes})&targetId={target}`,
      'POST /apple-iap/direct/guest/(quote|verify|status|restore|restore-history)',
      'POST /apple-iap/guest/(context|verify|session|refresh)',
    ],
  },
  {
    isMet: (bearer) => !bearer,
    calls: ['GET /apple-iap/receipt-recovery/options', 'POST /apple-iap/receipt-recovery/(recover|content)'],
  },
  {
    isMet: (bearer) => Boolean(bearer) && bearer === getAccessToken(),
    calls: [
      'POST /apple-iap/direct/(quote|verify|restore|restore-history)',
      'GET /apple-iap/direct/status?intentId={uuid}',
    ],
  },
  {
    isMet: (bearer, scope) => Boolean(bearer) && scope === 'PRODUCTION',
    calls: [
      '(GET|POST) /auth/guest/apple-binding',
      'POST /member/coin/(quote|purchase)',
      'GET /member/coin/(status|purchases/{ref})',
    ],
  },
  {
    isMet: (bearer, scope) => Boolean(bearer) && scope === 'SANDBOX',
    calls: [
      'POST /member/coin/sandbox/(quote|purchase)',
      'GET /member/coin/sandbox/(status|purchases/{ref})',
    ],
  },
  {
    isMet: (bearer, scope) => Boolean(bearer && scope),
    calls: [
      `GET /apple-iap/guest/(purchases|purchases/${purchase}|purchase-feedback)${page}`,
      `POST /apple-iap/guest/purchases/${purchase}/feedback`,
    ],
  },
]

const matchers = permissions.map(({ calls, isMet }) => ({ isMet, matches: matchAny(calls) }))

export interface AppleGuestRequest {
  method: 'GET' | 'POST'
  body?: unknown
  bearer?: string
  /** In milliseconds. */
  timeout?: number
  /** Whether the buyer is still the one who asked. */
  guard?: () => boolean
  ledgerScope?: LedgerScope
}

/** For buying through Apple, with an account or without one. Only the calls listed above leave the device. */
export async function requestAppleGuest<T = unknown>(
  address: string,
  { method, body, bearer = '', timeout = requestTimeoutMs, guard, ledgerScope }: AppleGuestRequest,
): Promise<T> {
  const isPermitted = matchers.some(
    ({ isMet, matches }) => matches(`${method} ${address}`) && (isMet?.(bearer, ledgerScope) ?? true),
  )
  if (!isPermitted) throw new RequestError('不支持的 Apple 游客请求')
  if (!isOperationAllowed(address, method, body)) throw new RequestError('当前暂停新业务')

  const revision = getAccountRevision()
  const token = getAccessToken()
  const { status, envelope, isSuccess } = await sendPurchaseCall({
    address,
    method,
    body,
    timeout,
    getAuthorization: () => bearer && `Bearer ${bearer}`,
    isCurrent: () => revision === getAccountRevision() && token === getAccessToken() && (guard?.() ?? true),
    lostText: '网络连接失败，请稍后恢复原交易',
  })
  if (isSuccess) return envelope.data as T
  if (status === 401) throw new RequestError('游客购买凭据已失效，请恢复原购买身份', status)
  throw new RequestError(envelope.message || 'Apple 游客请求未完成', status)
}
