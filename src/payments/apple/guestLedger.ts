import { requestAppleGuest } from '@/core/purchaseIdentity/appleGuest'
import {
  type GuestSession,
  isGuestIdentity,
  type LedgerScope,
  readGuestPurchaseIdentity,
  writeGuestPurchaseIdentity,
} from '@/core/purchaseIdentity/guestIdentity'
import {
  assertGuestContextCurrent,
  type GuestPurchaseContext,
  getGuestPurchaseContext,
  isGuestContextCurrent,
  makeGuestPurchaseContext,
  openGuestSession,
  refreshGuestSession,
  validateGuestSession,
} from '@/core/purchaseIdentity/guestSession'
import { RequestError } from '@/core/server/apiAnswer'
import { createSingleFlight } from '@/core/server/singleFlight'
import { getAccessToken, getAccountRevision, getCurrentUser } from '@/core/session/session'

const shareCreation = createSingleFlight<GuestPurchaseContext>()
/** Compared after an await: whoever pays must still be the one who asked. */
export const describeLogin = () => [getAccountRevision(), getAccessToken(), getCurrentUser()?.id].join(':')

/** Somebody without an account gets an identity with their first purchase, and keeps it on this device. */
export async function ensureGuestPurchaseIdentity(): Promise<GuestPurchaseContext> {
  const known = getGuestPurchaseContext()
  if (known) return known
  if (getAccessToken()) throw new Error('登录状态已变化，请重新进入购买页面')
  return shareCreation(describeLogin(), createGuestIdentity)
}

async function createGuestIdentity(): Promise<GuestPurchaseContext> {
  const login = describeLogin()
  const identity = await requestAppleGuest('/apple-iap/guest/context', { method: 'POST', body: {} })
  if (login !== describeLogin()) throw new Error('登录状态已变化，未开始游客购买')
  if (!isGuestIdentity(identity)) throw new Error('无法确认游客购买身份，购买未开始')
  const { contextId, appAccountToken, credential } = identity
  writeGuestPurchaseIdentity({ contextId, appAccountToken, credential })
  return makeGuestPurchaseContext(contextId, appAccountToken)
}

async function getGuestSession(context: GuestPurchaseContext): Promise<GuestSession> {
  const stored = readGuestPurchaseIdentity()?.session
  return stored ? validateGuestSession(context, stored) : openGuestSession(context)
}

/** Asks as the guest, and once more with a new token when the server does not take the old one. */
async function askAsGuest<T>(
  context: GuestPurchaseContext,
  session: GuestSession,
  ask: (bearer: string) => Promise<T>,
): Promise<T> {
  try {
    return await ask(session.accessToken)
  } catch (error) {
    if (!(error instanceof RequestError) || error.status !== 401) throw error
    const renewed = await refreshGuestSession(context, session)
    if (renewed.ledgerScope !== session.ledgerScope) throw new Error('购买身份不能跨账本访问权益')
    return ask(renewed.accessToken)
  }
}

export interface GuestBalance {
  balance: number
  totalRecharged: number
  ledgerScope: LedgerScope
  environment: 'Production' | 'Sandbox'
}

export const environmentOf = (ledger: LedgerScope) => (ledger === 'SANDBOX' ? 'Sandbox' : 'Production')

/** Undefined while somebody is signed in, and on a device without a guest. */
export async function getGuestBalance(): Promise<GuestBalance | undefined> {
  const context = getGuestPurchaseContext()
  if (!context) return undefined
  const session = await getGuestSession(context)
  const guard = () => isGuestContextCurrent(context)
  const answer = await askAsGuest(context, session, (bearer) =>
    requestAppleGuest<GuestBalance>('/apple-iap/guest/balance', { method: 'GET', bearer, guard }),
  )
  assertGuestContextCurrent(context)
  const { balance, totalRecharged, ledgerScope, environment } = Object(answer) as GuestBalance
  const isSure =
    Number.isSafeInteger(balance) &&
    Number.isSafeInteger(totalRecharged) &&
    ledgerScope === session.ledgerScope &&
    environment === environmentOf(ledgerScope)
  if (!isSure) throw new Error('无法确认原游客余额账本')
  return { balance, totalRecharged, ledgerScope, environment }
}

type Method = 'GET' | 'POST'

/** For what a guest owns. Test purchases and real ones never meet. */
export async function requestGuestLedger<T = unknown>(
  ledgerScope: LedgerScope,
  address: string,
  method: Method = 'GET',
  body?: unknown,
): Promise<T> {
  const context = getGuestPurchaseContext()
  if (!context) throw new Error('请先通过 Apple 购买国学币，或使用原购买身份恢复')
  const session = await getGuestSession(context)
  if (session.ledgerScope !== ledgerScope)
    throw new Error(
      ledgerScope === 'PRODUCTION' ? '沙盒测试余额不能用于正式会员或商品' : '正式余额不能用于沙盒测试权益',
    )
  const guard = () => isGuestContextCurrent(context)
  return askAsGuest(context, session, (bearer) =>
    requestAppleGuest<T>(address, { method, body, bearer, timeout: 30_000, guard, ledgerScope }),
  )
}

export const requestProductionLedger = <T = unknown>(address: string, method?: Method, body?: unknown) =>
  requestGuestLedger<T>('PRODUCTION', address, method, body)

/** @public */
export const requestSandboxLedger = <T = unknown>(address: string, method?: Method, body?: unknown) =>
  requestGuestLedger<T>('SANDBOX', address, method, body)
