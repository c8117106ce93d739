import { requestAppleGuest } from '@/core/purchaseIdentity/appleGuest'
import {
  getProductionGuestSession,
  isGuestSessionCurrent,
  type ProductionGuestSession,
} from '@/core/purchaseIdentity/guestSession'
import type { RequestError } from '@/core/server/apiAnswer'
import { createSingleFlight } from '@/core/server/singleFlight'
import { requestProductionLedger } from '@/payments/apple/guestLedger'
import { getSignInProviders } from '@/platform/signInProviders'
import { removeStorage, storage } from '@/platform/storage'
import { isIosPlatform } from '@/platform/system'

/** Whether somebody who has bought without an account can sign in to what they own. */
export interface GuestAppleBindingState {
  userId: string
  accountReference: string
  /** The server lets an Apple sign-in be added. */
  available: boolean
  appleLinked: boolean
  /** An attempt of this device whose outcome is not known yet. */
  pending: boolean
}

export interface AppleBindingOutcome {
  kind: 'ALREADY_LINKED' | 'PENDING' | 'NOT_AUTHORIZED' | 'BOUND' | 'LINKED_STATUS' | 'FAILED'
  state?: GuestAppleBindingState
  message?: string
}

export const guestAppleBindingEndpoint = '/auth/guest/apple-binding'

export function requireGuestPurchaseIdentity(guestUserId?: string): ProductionGuestSession {
  const session = getProductionGuestSession()
  if (!session || (guestUserId && session.userId !== guestUserId))
    throw new Error('购买身份已变化，请返回原游客账号查看登录方式')
  return session
}

export function assertGuestIdentityUnchanged(session: ProductionGuestSession): void {
  if (!isGuestSessionCurrent(session))
    throw new Error('购买身份已变化，原账号购买记录仍保留；请返回原身份核对')
}

// ---------- The record of an attempt: from before it is sent until its outcome is known ----------

const pendingKey = (guestUserId: string) => `apple_guest_binding_pending_v1:${guestUserId}`

export function hasAppleBindingPending(guestUserId: string): boolean {
  try {
    return Boolean(storage.get(pendingKey(guestUserId)))
  } catch {
    throw new Error('无法读取绑定核对记录，请保留应用数据后重试')
  }
}

export const clearAppleBindingPending = (guestUserId: string): void => removeStorage(pendingKey(guestUserId))

export function saveAppleBindingPending(guestUserId: string): void {
  try {
    storage.setVerified(pendingKey(guestUserId), { userId: guestUserId, createdAt: Date.now() })
  } catch {
    throw new Error('无法保存绑定核对记录，本次未提交绑定')
  }
}

export const isAppleLoginAvailable = (): boolean =>
  isIosPlatform() && getSignInProviders().apple !== undefined

export async function fetchGuestAppleBinding(guestUserId: string): Promise<GuestAppleBindingState> {
  const session = requireGuestPurchaseIdentity(guestUserId)
  const answer = await requestProductionLedger<Partial<GuestAppleBindingState>>(guestAppleBindingEndpoint)
  assertGuestIdentityUnchanged(session)
  const { userId, accountReference, available, appleLinked } = answer ?? {}
  const isOurs = userId === session.userId && accountReference === session.userId
  if (!isOurs || typeof available !== 'boolean' || typeof appleLinked !== 'boolean')
    throw new Error('无法确认原游客账号的登录方式，请稍后核对')
  if (appleLinked) clearAppleBindingPending(userId)
  const pending = !appleLinked && hasAppleBindingPending(userId)
  return { userId, accountReference, available, appleLinked, pending }
}

const appleBindingInFlight = createSingleFlight<AppleBindingOutcome>()

/** Adds Sign in with Apple to the guest's account. An attempt whose answer was lost is only looked up afterwards. */
export async function bindGuestAppleLogin(guestUserId: string): Promise<AppleBindingOutcome> {
  requireGuestPurchaseIdentity(guestUserId)
  return appleBindingInFlight(guestUserId, () => bind(guestUserId))
}

/** Empty when the person does not agree. */
async function askApple(): Promise<string> {
  const identity = await getSignInProviders()
    .apple?.signIn()
    .catch(() => undefined)
  return identity?.authorizationCode?.trim() ?? ''
}

async function bind(guestUserId: string): Promise<AppleBindingOutcome> {
  const session = requireGuestPurchaseIdentity(guestUserId)
  const state = await fetchGuestAppleBinding(guestUserId)
  assertGuestIdentityUnchanged(session)
  if (state.appleLinked) return { kind: 'ALREADY_LINKED', state }
  if (state.pending) return { kind: 'PENDING', state }
  if (!state.available || !isAppleLoginAvailable())
    throw new Error('当前端暂不能新增 Apple 登录方式；原游客购买权益仍可使用')

  const authorizationCode = await askApple()
  assertGuestIdentityUnchanged(session)
  if (!authorizationCode) return { kind: 'NOT_AUTHORIZED', state }
  if (hasAppleBindingPending(guestUserId)) return { kind: 'PENDING', state: { ...state, pending: true } }
  saveAppleBindingPending(guestUserId)
  try {
    await sendBinding(session, authorizationCode)
  } catch (error) {
    return explainFailure(session, (error as RequestError).status)
  }
  clearAppleBindingPending(guestUserId)
  return { kind: 'BOUND', state: { ...state, appleLinked: true, pending: false } }
}

async function sendBinding(session: ProductionGuestSession, authorizationCode: string): Promise<void> {
  // Reading the state may have renewed the token.
  const { accessToken, userId } = requireGuestPurchaseIdentity(session.userId)
  const answer = await requestAppleGuest(guestAppleBindingEndpoint, {
    method: 'POST',
    body: { authorizationCode, expectedUserId: userId },
    bearer: accessToken,
    timeout: 30_000,
    ledgerScope: 'PRODUCTION',
    guard: () => isGuestSessionCurrent(session),
  })
  assertGuestIdentityUnchanged(session)
  const reply = Object(answer)
  const isBound =
    reply.success === true &&
    reply.userId === userId &&
    reply.accountReference === userId &&
    reply.appleLinked === true
  if (!isBound) throw new Error('绑定结果尚待核对')
}

/** With these the server has said no, and changed nothing. */
const refusals = [400, 401, 403, 404, 409, 422, 429]

async function explainFailure(session: ProductionGuestSession, status = 0): Promise<AppleBindingOutcome> {
  assertGuestIdentityUnchanged(session)
  const state = await fetchGuestAppleBinding(session.userId).catch(() => undefined)
  assertGuestIdentityUnchanged(session)
  if (state?.appleLinked) return { kind: 'LINKED_STATUS', state }
  if (!refusals.includes(status))
    return {
      kind: 'PENDING',
      state: state && { ...state, pending: true },
      message: '尚未确认绑定结果，请仅核对状态，原购买权益仍可使用',
    }
  clearAppleBindingPending(session.userId)
  return {
    kind: 'FAILED',
    state: state && { ...state, pending: false },
    message:
      status === 409
        ? 'Apple 身份已关联账号或该游客账号已有登录方式；本次未替换或合并，请核对原账号'
        : '本次绑定未完成，请先核对状态；如需重试，请重新确认并授权',
  }
}
