import { countDaysUntil } from '@/core/format'
import type { LedgerScope } from '@/core/purchaseIdentity/guestIdentity'
import { getGuestPurchaseContext } from '@/core/purchaseIdentity/guestSession'
import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import { getAccessToken, getAccountRevision, getCurrentUserId } from '@/core/session/session'
import { getGuestBalance, requestGuestLedger } from '@/payments/apple/guestLedger'
import { storage } from '@/platform/storage'
import { type MembershipStatus, type ServerMemberStatus, toMembershipStatus } from './membership'

/* Memberships are no longer sold for coins. This looks after those that were, on an iPhone. */

export interface MemberCoinIdentity {
  scope: LedgerScope
  owner: string
  revision: number
  guest: boolean
}

export type MemberCoinStatus = ServerMemberStatus & { balance: number }

export interface MemberCoinPurchase {
  id: string
  status: string
  amountCoin: number
  testOnly?: boolean
}

export interface MemberCoinState {
  identity?: MemberCoinIdentity
  status?: MemberCoinStatus
  receipt?: MemberCoinPurchase
  message: string
}

function assertMemberCoinIdentity({ owner, revision, guest }: MemberCoinIdentity): void {
  const isGuest = !getAccessToken()
  const current = isGuest ? getGuestPurchaseContext()?.contextId : getCurrentUserId()
  if (current !== owner || revision !== getAccountRevision() || guest !== isGuest)
    throw new Error('购买身份已变化，请重新进入会员页')
}

async function requestMemberCoin<Answer>(identity: MemberCoinIdentity, subPath: string): Promise<Answer> {
  assertMemberCoinIdentity(identity)
  const address = `/member/coin/${identity.scope === 'SANDBOX' ? 'sandbox/' : ''}${subPath}`
  const answer = await (identity.guest
    ? requestGuestLedger<Answer>(identity.scope, address)
    : getJson<Answer>(address))
  assertMemberCoinIdentity(identity)
  return answer
}

const memberCoinReceiptKey = ({ scope, owner }: MemberCoinIdentity) =>
  `member_coin_receipt_v1:${scope}:${owner}`
const memberCoinPendingKey = ({ scope, owner }: MemberCoinIdentity) =>
  `member_coin_pending_v1:${scope}:${owner}`

/** The key of a purchase whose outcome this device has never heard. */
function readMemberCoinPending(identity: MemberCoinIdentity): string | undefined {
  const { key } = Object(storage.get(memberCoinPendingKey(identity)))
  return typeof key === 'string' ? key : undefined
}

function readMemberCoinReceipt(identity: MemberCoinIdentity): MemberCoinPurchase | undefined {
  const receipt = Object(storage.get(memberCoinReceiptKey(identity)))
  return receipt.status === 'COMPLETED' ? receipt : undefined
}

async function resolveMemberCoinIdentity(): Promise<MemberCoinIdentity | undefined> {
  const revision = getAccountRevision()
  if (getAccessToken()) {
    const owner = getCurrentUserId()
    if (!owner) throw new Error('当前账号资料未就绪，请重新进入会员页')
    return { scope: 'PRODUCTION', owner, revision, guest: false }
  }
  const context = getGuestPurchaseContext()
  const balance = await getGuestBalance()
  if (revision !== getAccountRevision()) throw new Error('购买身份已变化，请重新进入')
  return context && balance && { scope: balance.ledgerScope, owner: context.contextId, revision, guest: true }
}

export async function loadMemberCoinState(): Promise<MemberCoinState> {
  const identity = await resolveMemberCoinIdentity().catch((error: Error) => error)
  if (!identity || identity instanceof Error) return { message: identity?.message ?? '' }
  const status = await requestMemberCoin<MemberCoinStatus>(identity, 'status')
  const message = readMemberCoinPending(identity) ? '有一笔购买结果待核对，请查询原结果' : ''
  return { identity, status, receipt: readMemberCoinReceipt(identity), message }
}

export const toStatusOfCoinLedger = (status: MemberCoinStatus): MembershipStatus =>
  toMembershipStatus({
    ...status,
    remainingDays: status.memberExpire ? countDaysUntil(status.memberExpire) : -1,
  })

/** Asks what became of the purchase that is open, and answers what to tell. It is forgotten only once that is final. */
export async function confirmMemberCoinPending(identity: MemberCoinIdentity): Promise<string> {
  assertMemberCoinIdentity(identity)
  const key = readMemberCoinPending(identity)
  if (!key) return '没有待核对购买'
  const purchase = await requestMemberCoin<MemberCoinPurchase>(identity, path`purchases/${key}`)
  const isCompleted = purchase.status === 'COMPLETED'
  if (!isCompleted && purchase.status !== 'EXPIRED_NOT_PURCHASED')
    throw new Error('原购买仍待核对，请保留请求编号')
  if (isCompleted) storage.set(memberCoinReceiptKey(identity), purchase)
  storage.remove(memberCoinPendingKey(identity))
  return isCompleted ? '原购买已确认完成' : '原报价已过期且未扣币，可重新核对开通'
}
