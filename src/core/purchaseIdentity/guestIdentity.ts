import { secureStore } from '@/platform/secureStore'

export type LedgerScope = 'SANDBOX' | 'PRODUCTION'

export interface GuestSession {
  accessToken: string
  refreshToken: string
  /** The guest's `contextId`. */
  userId: string
  identityKind: 'APPLE_IAP_GUEST'
  ledgerScope: LedgerScope
}

/** Who has bought something without an account. The device keeps it for good: what was bought hangs on it. */
export interface GuestPurchaseIdentity {
  contextId: string
  /** What Apple knows the buyer by: the `contextId` too. */
  appAccountToken: string
  credential: string
  session?: GuestSession
}

const guestIdentityKey = 'apple_iap_guest_auth_v1'

export const isUuid = (value: unknown): value is string =>
  typeof value === 'string' &&
  /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i.test(value)

const isText = (value: unknown): value is string => typeof value === 'string' && value !== ''

export function isGuestIdentity(value: unknown): value is GuestPurchaseIdentity {
  const { contextId, appAccountToken, credential } = Object(value) as Partial<GuestPurchaseIdentity>
  return isUuid(contextId) && appAccountToken === contextId && isText(credential) && credential.length >= 32
}

/** Undefined when this is no session of the guest. Fields that are not ours are left out. */
export function toGuestSession(value: unknown, guestId: string): GuestSession | undefined {
  const { accessToken, refreshToken, userId, identityKind, ledgerScope } = Object(
    value,
  ) as Partial<GuestSession>
  const isOurs =
    identityKind === 'APPLE_IAP_GUEST' &&
    userId === guestId &&
    (ledgerScope === 'PRODUCTION' || ledgerScope === 'SANDBOX') &&
    isText(accessToken) &&
    isText(refreshToken)
  return isOurs ? { accessToken, refreshToken, userId, identityKind, ledgerScope } : undefined
}

/** As it was stored, complete or not. Throws `failure` when the device does not answer. */
export function readGuestPurchaseRecord(failure = '无法读取原测试购买身份，请保留应用数据'): unknown {
  try {
    return secureStore.get(guestIdentityKey)
  } catch {
    throw new Error(failure)
  }
}

/** Undefined on a device that nobody has bought on without an account. Throws rather than lose an identity. */
export function readGuestPurchaseIdentity(): GuestPurchaseIdentity | undefined {
  const stored = readGuestPurchaseRecord('无法读取本机游客购买凭据，请保留应用数据后重试')
  if (!stored) return undefined
  if (!isGuestIdentity(stored)) throw new Error('原游客购买凭据不完整，请保留应用数据并联系客服')
  return stored
}

export const guestIdentityNotSaved = '无法保存游客购买凭据，购买未继续；请保留应用数据后重试'

export function writeGuestPurchaseIdentity(identity: GuestPurchaseIdentity): void {
  const secrets = ({ contextId, credential, session }: GuestPurchaseIdentity) =>
    JSON.stringify([contextId, credential, session?.accessToken, session?.refreshToken])
  try {
    secureStore.set(guestIdentityKey, identity)
    const stored = readGuestPurchaseIdentity()
    if (stored && secrets(stored) === secrets(identity)) return
  } catch {}
  throw new Error(guestIdentityNotSaved)
}
