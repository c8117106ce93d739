import { RequestError } from '@/core/server/apiAnswer'
import { getAccessToken } from '@/core/session/session'
import { sendPurchaseCall } from './channel'
import { matchAny } from './endpoints'
import { isUuid } from './guestIdentity'

const confirmAddress = '/auth/guest/account-link/confirm'

const isLinkCall = matchAny([
  'POST /auth/guest/account-link/preview',
  `POST ${confirmAddress}`,
  'GET /auth/guest/account-link/status?contextId={uuid}',
])

const rejectionReasons = ['EXPIRED', 'INVALID_CONFIRMATION', 'SNAPSHOT_CHANGED'] as const

/** The server has refused the link and changed nothing. */
export interface AccountLinkRejection {
  proposalId: string
  confirmationOutcome: 'REJECTED_NOT_APPLIED'
  reason: (typeof rejectionReasons)[number]
}

export class AccountLinkError extends RequestError {
  constructor(
    message: string,
    status: number,
    readonly accountLinkRejection?: AccountLinkRejection,
  ) {
    super(message, status)
  }
}

function toRejection(answer: object): AccountLinkRejection | undefined {
  const { proposalId, confirmationOutcome, reason } = answer as Partial<AccountLinkRejection>
  const isSure =
    confirmationOutcome === 'REJECTED_NOT_APPLIED' &&
    isUuid(proposalId) &&
    reason !== undefined &&
    rejectionReasons.includes(reason)
  return isSure ? { proposalId, confirmationOutcome, reason } : undefined
}

export interface AccountLinkRequest {
  method: 'GET' | 'POST'
  body?: unknown
  bearer: string
  guard: () => boolean
}

/** For moving what a guest has bought to an account. */
export async function requestAccountLink<T = unknown>(
  address: string,
  { method, body, bearer, guard }: AccountLinkRequest,
): Promise<T> {
  if (!bearer || !isLinkCall(`${method} ${address}`)) throw new RequestError('不支持的购买账号绑定请求')
  const { status, envelope, isSuccess } = await sendPurchaseCall({
    address,
    method,
    body,
    timeout: 30_000,
    getAuthorization: () => `Bearer ${bearer}`,
    isCurrent: () => bearer === getAccessToken() && guard(),
    lostText: '尚未确认账号绑定结果，请只核对状态',
  })
  if (isSuccess) return envelope.data as T
  const rejection = status === 409 && address === confirmAddress ? toRejection(envelope) : undefined
  throw new AccountLinkError(envelope.message || '账号绑定结果待核对', status, rejection)
}
