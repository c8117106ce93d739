import { RequestError } from '@/core/server/apiAnswer'
import { createSingleFlight } from '@/core/server/singleFlight'
import {
  createSessionChangedError,
  getAccessToken,
  getAccountRevision,
  getCurrentUserId,
} from '@/core/session/session'
import { requestAppleGuest } from './appleGuest'
import {
  type GuestPurchaseIdentity,
  type GuestSession,
  guestIdentityNotSaved,
  isGuestIdentity,
  type LedgerScope,
  readGuestPurchaseIdentity,
  readGuestPurchaseRecord,
  toGuestSession,
  writeGuestPurchaseIdentity,
} from './guestIdentity'

/** The guest as whom something was begun. */
export interface GuestPurchaseContext {
  contextId: string
  appAccountToken: string
  normalRevision: number
  /** Both empty: a guest is nobody who is signed in. */
  normalToken: string
  normalUserId: string
}

export function makeGuestPurchaseContext(contextId: string, appAccountToken: string): GuestPurchaseContext {
  if (getAccessToken()) throw new Error('当前已登录，请使用当前账号购买；原游客购买记录仍保留')
  return {
    contextId,
    appAccountToken,
    normalRevision: getAccountRevision(),
    normalToken: getAccessToken(),
    normalUserId: getCurrentUserId(),
  }
}

const identityChanged = '购买身份已变化，原交易已保留，请返回原购买身份恢复'

/** Answers the guest's stored identity, while it is still the one of the context. */
export function assertGuestContextCurrent(context: GuestPurchaseContext): GuestPurchaseIdentity {
  const identity = readGuestPurchaseIdentity()
  const isCurrent =
    identity?.contextId === context.contextId &&
    identity.appAccountToken === context.appAccountToken &&
    context.normalRevision === getAccountRevision() &&
    context.normalToken === getAccessToken() &&
    context.normalUserId === getCurrentUserId() &&
    !getAccessToken()
  if (!isCurrent) throw new Error(identityChanged)
  return identity
}

export function isGuestContextCurrent(context: GuestPurchaseContext): boolean {
  try {
    assertGuestContextCurrent(context)
    return true
  } catch {
    return false
  }
}

/** Undefined while somebody is signed in, and on a device without a guest. */
export function getGuestPurchaseContext(): GuestPurchaseContext | undefined {
  const identity = readGuestPurchaseIdentity()
  if (!identity || getAccessToken()) return undefined
  return makeGuestPurchaseContext(identity.contextId, identity.appAccountToken)
}

/** What proves the guest to the server. Only for the body of a request. */
export function guestCredentialBody(context: GuestPurchaseContext) {
  const { contextId, credential } = assertGuestContextCurrent(context)
  return { contextId, credential }
}

const sessionInvalid = '无法确认原游客权益身份，请保留交易后恢复'
const ledgerMismatch = '游客会话与到账账本不匹配，原交易已保留'
const ledgerChanged = '原游客身份的账本已变化，原权益已保留'

export function validateGuestSession(context: GuestPurchaseContext, session: unknown): GuestSession {
  const valid = toGuestSession(session, context.appAccountToken)
  if (!valid) throw new Error(sessionInvalid)
  return valid
}

/** A guest stays with the ledger of the first session. */
export function storeGuestSession(
  context: GuestPurchaseContext,
  session: unknown,
  expectedLedger?: LedgerScope,
): GuestSession {
  const identity = assertGuestContextCurrent(context)
  const valid = validateGuestSession(context, session)
  if (expectedLedger && valid.ledgerScope !== expectedLedger) throw new Error(ledgerMismatch)
  if (identity.session && identity.session.ledgerScope !== valid.ledgerScope) throw new Error(ledgerChanged)
  writeGuestPurchaseIdentity({ ...identity, session: valid })
  return valid
}

const askForSession = (context: GuestPurchaseContext, address: string, body: object) =>
  requestAppleGuest(address, { method: 'POST', body, guard: () => isGuestContextCurrent(context) })

export async function openGuestSession(context: GuestPurchaseContext): Promise<GuestSession> {
  const reply = await askForSession(context, '/apple-iap/guest/session', guestCredentialBody(context))
  return storeGuestSession(context, reply)
}

const shareRenewal = createSingleFlight<GuestSession>()

/** Renews the session, or opens a new one when the server does not know it any more. */
export const refreshGuestSession = (
  context: GuestPurchaseContext,
  { refreshToken, ledgerScope }: Pick<GuestSession, 'refreshToken' | 'ledgerScope'>,
): Promise<GuestSession> =>
  shareRenewal(`${context.contextId} ${refreshToken}`, async () => {
    try {
      const reply = await askForSession(context, '/apple-iap/guest/refresh', { refreshToken })
      return storeGuestSession(context, reply, ledgerScope)
    } catch (error) {
      if ((error as RequestError).status !== 401) throw error
      return openGuestSession(context)
    }
  })

/** With it somebody without an account uses what they have bought. */
export interface ProductionGuestSession {
  contextId: string
  credential: string
  accessToken: string
  refreshToken: string
  userId: string
  normalRevision: number
}

/** The stored guest with a session of this ledger, when both are complete. */
export function toGuestOfLedger(
  record: unknown,
  ledgerScope: LedgerScope,
): ProductionGuestSession | undefined {
  if (!isGuestIdentity(record)) return undefined
  const { contextId, credential } = record
  const session = toGuestSession(record.session, contextId)
  if (session?.ledgerScope !== ledgerScope) return undefined
  const { accessToken, refreshToken, userId } = session
  return { contextId, credential, accessToken, refreshToken, userId, normalRevision: getAccountRevision() }
}

export function getProductionGuestSession(): ProductionGuestSession | undefined {
  if (getAccessToken()) return undefined
  try {
    return toGuestOfLedger(readGuestPurchaseRecord(), 'PRODUCTION')
  } catch {
    return undefined
  }
}

/** The tokens may have been renewed since. */
export function isGuestSessionCurrent(session: ProductionGuestSession): boolean {
  const now = getProductionGuestSession()
  return (
    now?.contextId === session.contextId &&
    now.credential === session.credential &&
    now.userId === session.userId &&
    now.normalRevision === session.normalRevision
  )
}

/** What a buyer reads who uses a purchase, where `refreshGuestSession` speaks to one who makes it. */
const renewalTexts = new Map([
  [identityChanged, '购买身份已变化，请返回原身份查看权益'],
  [sessionInvalid, '无法确认生产访客权益身份'],
  [ledgerMismatch, '无法确认生产访客权益身份'],
  [ledgerChanged, '无法确认生产访客权益身份'],
  [guestIdentityNotSaved, '无法保存原访客权益凭据，请保留应用数据后重试'],
])

/** After the server has refused the session's token. */
export async function renewGuestSession(session: ProductionGuestSession): Promise<ProductionGuestSession> {
  const stored = getProductionGuestSession()
  if (!stored || !isGuestSessionCurrent(session)) throw createSessionChangedError()
  if (stored.accessToken !== session.accessToken || stored.refreshToken !== session.refreshToken)
    return stored

  const context = makeGuestPurchaseContext(session.contextId, session.contextId)
  try {
    await refreshGuestSession(context, { ...session, ledgerScope: 'PRODUCTION' })
  } catch (error) {
    const text = renewalTexts.get((error as Error).message)
    throw text ? new RequestError(text) : error
  }
  const renewed = getProductionGuestSession()
  if (renewed?.contextId !== session.contextId) throw createSessionChangedError()
  return renewed
}
