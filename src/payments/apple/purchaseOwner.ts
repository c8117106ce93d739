import { isUuid, type LedgerScope, readGuestPurchaseIdentity } from '@/core/purchaseIdentity/guestIdentity'
import { getGuestPurchaseContext, validateGuestSession } from '@/core/purchaseIdentity/guestSession'
import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import { getAccessToken, getAccountRevision, getCurrentUser } from '@/core/session/session'
import { storage } from '@/platform/storage'
import { getGuestBalance, requestGuestLedger } from './guestLedger'

/** Whose purchases a page reads: of an account, real or test ones, or of the guest on this device. */
export interface PurchaseOwner {
  userId: string
  revision: number
  guest: boolean
  /** Only for an account that reads its test purchases. */
  sandbox: boolean
  ledgerScope?: LedgerScope
}

/** "IAP" are coins, "MEMBER_COIN" a membership bought with coins, "DIRECT" an item. */
export type PurchaseKind = 'IAP' | 'MEMBER_COIN' | 'DIRECT'

export interface PurchaseRecord {
  kind: PurchaseKind
  recordId: string
  /** Who paid. Another one than the owner when it came with a guest's purchases. */
  originUserId: string
  ledgerScope: LedgerScope
  productLabel?: string
  backendOrderNo?: string
  cashAmount?: number
  currency?: string
  amountCoin?: number
  paymentStatus?: string
  deliveryStatus?: string
  refundStatus?: string
  refundedCoin?: number
  paidAt?: string
  verifiedAt?: string
  refundedAt?: string
  expireAt?: string
}

export interface PurchaseRecordPage {
  accountReference: string
  ledgerScope: LedgerScope
  testOnly: boolean
  balance: number | null
  page: number
  hasMore: boolean
  records: PurchaseRecord[]
}

export interface PurchaseFeedback {
  id: string
  type: string
  content: string
  status: string
  createdAt: string
  reply: string | null
  purchaseAssociation?: {
    kind: PurchaseKind
    purchaseId: string
    originUserId: string
    requestId: string
  }
}

const ownerKey = ({ userId, revision, guest, sandbox }: PurchaseOwner) =>
  [userId, revision, guest, sandbox].join(':')

/** Both last as long as the app runs. */
const ownerLedgerScopeCache = new Map<string, LedgerScope>()
const purchaseOriginCache = new Map<string, string>()

function readGuestLedger(): LedgerScope | undefined {
  const context = getGuestPurchaseContext()
  const session = readGuestPurchaseIdentity()?.session
  return context && session && validateGuestSession(context, session).ledgerScope
}

export function getPurchaseOwner(isSandbox = false): PurchaseOwner {
  const guest = !getAccessToken()
  const userId = guest ? getGuestPurchaseContext()?.contextId : String(getCurrentUser()?.id ?? '')
  if (!userId) throw new Error('请使用原购买身份查看订单；无需新建账号')
  const owner: PurchaseOwner = {
    userId,
    revision: getAccountRevision(),
    guest,
    sandbox: isSandbox && !guest,
  }
  owner.ledgerScope = guest ? readGuestLedger() : ownerLedgerScopeCache.get(ownerKey(owner))
  return owner
}

export function isPurchaseOwnerCurrent(owner: PurchaseOwner): boolean {
  try {
    const now = getPurchaseOwner(owner.sandbox)
    const isSameLedger = !now.ledgerScope || !owner.ledgerScope || now.ledgerScope === owner.ledgerScope
    return ownerKey(now) === ownerKey(owner) && isSameLedger
  } catch {
    return false
  }
}

export function assertPurchaseOwnerCurrent(owner: PurchaseOwner): void {
  if (!isPurchaseOwnerCurrent(owner)) throw new Error('购买身份已变化，请返回原身份查看')
}

/** Once known, the ledger of an owner does not change. */
export function setOwnerLedgerScope(owner: PurchaseOwner, ledgerScope: unknown): LedgerScope {
  assertPurchaseOwnerCurrent(owner)
  const isKnown = ledgerScope === 'SANDBOX' || ledgerScope === 'PRODUCTION'
  const isOurs = owner.guest || ledgerScope === (owner.sandbox ? 'SANDBOX' : 'PRODUCTION')
  if (!isKnown || !isOurs || (owner.ledgerScope ?? ledgerScope) !== ledgerScope)
    throw new Error('原购买账本待核，不能按新身份覆盖待核记录')
  owner.ledgerScope = ledgerScope
  ownerLedgerScopeCache.set(ownerKey(owner), ledgerScope)
  return ledgerScope
}

export async function resolveGuestLedgerScope(owner: PurchaseOwner): Promise<LedgerScope> {
  const balance = await getGuestBalance()
  assertPurchaseOwnerCurrent(owner)
  if (!balance) throw new Error('原游客购买身份尚未恢复')
  return setOwnerLedgerScope(owner, balance.ledgerScope)
}

interface PurchaseCall {
  method?: 'GET' | 'POST'
  body?: unknown
  /** Sends to the ledger that the owner has, without asking the server for it first. */
  usesKnownLedger?: boolean
}

/** `subPath` is such as "purchases?page=1". */
export async function requestPurchaseApi<T = unknown>(
  owner: PurchaseOwner,
  subPath: string,
  { method = 'GET', body, usesKnownLedger = false }: PurchaseCall = {},
): Promise<T> {
  assertPurchaseOwnerCurrent(owner)
  let answer: unknown
  if (owner.guest) {
    const ledger = usesKnownLedger ? owner.ledgerScope : await resolveGuestLedgerScope(owner)
    if (!ledger) throw new Error('原购买账本待核，未发送售后请求')
    answer = await requestGuestLedger(ledger, `/apple-iap/guest/${subPath}`, method, body)
  } else {
    const address = `/apple-iap/${owner.sandbox ? 'sandbox/' : ''}${subPath}`
    answer = await (method === 'GET' ? getJson(address) : postJson(address, body))
  }
  assertPurchaseOwnerCurrent(owner)
  const { accountReference = owner.userId, ledgerScope } = Object(answer)
  if (accountReference !== owner.userId) throw new Error('无法确认当前账号的购买归属')
  setOwnerLedgerScope(owner, ledgerScope)
  return answer as T
}

// ---------- Who paid ----------

export const buildPurchaseOriginKey = (owner: PurchaseOwner, kind: PurchaseKind, recordId: string) =>
  [ownerKey(owner), owner.ledgerScope, kind, recordId].join(':')

export function rememberPurchaseOrigin(
  owner: PurchaseOwner,
  kind: PurchaseKind,
  recordId: string,
  originUserId: string,
): void {
  assertPurchaseOwnerCurrent(owner)
  if (!owner.ledgerScope || !isUuid(originUserId))
    throw new Error('原订单归属尚未核实，请重新读取本人购买记录')
  const key = buildPurchaseOriginKey(owner, kind, recordId)
  if ((purchaseOriginCache.get(key) ?? originUserId) !== originUserId)
    throw new Error('原订单归属已变化，请保留原待核记录并联系售后')
  purchaseOriginCache.set(key, originUserId)
}

export async function listPurchaseRecords(owner: PurchaseOwner, page = 1): Promise<PurchaseRecordPage> {
  const answer = await requestPurchaseApi<PurchaseRecordPage>(owner, `purchases?page=${page}`)
  for (const { kind, recordId, originUserId } of answer.records)
    rememberPurchaseOrigin(owner, kind, recordId, originUserId)
  return answer
}

export async function getPurchaseRecord(
  owner: PurchaseOwner,
  kind: PurchaseKind,
  id: string,
): Promise<PurchaseRecord> {
  const record = await requestPurchaseApi<PurchaseRecord>(owner, path`purchases/${kind}/${id}`)
  if (record.kind !== kind || record.recordId !== id) throw new Error('返回的原订单不匹配，请重新核对')
  rememberPurchaseOrigin(owner, kind, id, record.originUserId)
  return record
}

export async function listPurchaseFeedback(owner: PurchaseOwner): Promise<{ records: PurchaseFeedback[] }> {
  const answer = await requestPurchaseApi<{ records: PurchaseFeedback[] }>(owner, 'purchase-feedback')
  for (const { purchaseAssociation: purchase } of answer.records)
    if (purchase) rememberPurchaseOrigin(owner, purchase.kind, purchase.purchaseId, purchase.originUserId)
  return answer
}

// ---------- Requests after the sale, each sent once ----------

export interface SupportAttempt {
  /** Made on the device. */
  requestId: string
  /** "PENDING" until the server has been seen to know it. */
  state: 'PENDING' | 'CONFIRMED'
  /** The server's, once confirmed. */
  id?: string
}

/** By who paid, so that it stays the same when the purchase moves to an account. */
export function buildSupportAttemptKey(owner: PurchaseOwner, kind: PurchaseKind, id: string): string {
  if (!owner.ledgerScope) throw new Error('请先读取原购买账本，未知环境的售后请求仍保留')
  const origin = purchaseOriginCache.get(buildPurchaseOriginKey(owner, kind, id))
  if (!origin) throw new Error('请先读取原订单归属，不能以目标账号另开售后请求')
  return `purchase_support_attempt_v1:${[owner.ledgerScope, origin, kind, id].join(':')}`
}

export function readSupportAttempt(
  owner: PurchaseOwner,
  kind: PurchaseKind,
  id: string,
): SupportAttempt | undefined {
  assertPurchaseOwnerCurrent(owner)
  const stored = storage.get(buildSupportAttemptKey(owner, kind, id))
  if (!stored) return undefined
  const attempt = Object(stored) as SupportAttempt
  const isSound =
    /^[\da-f-]{36}$/i.test(attempt.requestId) && ['PENDING', 'CONFIRMED'].includes(attempt.state)
  if (!isSound) throw new Error('原售后请求编号待核，请保留应用数据并查看处理记录')
  return attempt
}

export function saveSupportAttempt(
  owner: PurchaseOwner,
  kind: PurchaseKind,
  id: string,
  attempt: SupportAttempt,
): void {
  assertPurchaseOwnerCurrent(owner)
  const key = buildSupportAttemptKey(owner, kind, id)
  try {
    storage.setVerified(key, attempt)
  } catch {
    throw new Error('无法保存售后请求编号，请保留原记录')
  }
}
