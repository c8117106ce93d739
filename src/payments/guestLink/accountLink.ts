import { AccountLinkError, requestAccountLink } from '@/core/purchaseIdentity/accountLink'
import { isUuid, type LedgerScope, readGuestPurchaseIdentity } from '@/core/purchaseIdentity/guestIdentity'
import { path } from '@/core/server/path'
import { createSingleFlight } from '@/core/server/singleFlight'
import { getAccessToken, getAccountRevision, getCurrentUserId } from '@/core/session/session'
import { sendWithRenewal } from '@/core/session/sessionRenewal'
import { isOpenRecord, readPendingJournal } from '@/payments/apple/journal'
import { storage } from '@/platform/storage'

/** What a guest owns can move to an account, once, by the wish of the person. */

// ---------- Whose purchases, and where they go ----------

export function getGuestLinkSource(): { sourceReference: string; ledgerScope?: LedgerScope } | undefined {
  const identity = readGuestPurchaseIdentity()
  if (!identity) return undefined
  const { contextId, session } = identity
  if (session && !['PRODUCTION', 'SANDBOX'].includes(session.ledgerScope)) throw new Error('原购买账本待核对')
  return { sourceReference: contextId, ledgerScope: session?.ledgerScope }
}

export function requireLinkTarget(): string {
  const id = getCurrentUserId()
  if (!getAccessToken() || !isUuid(id)) throw new Error('请先登录要绑定的已有墨灯账号')
  return id
}

export interface LinkPurpose {
  sourceReference: string
  targetReference: string
  normalRevision: number
}

/** Beside each purpose, and gone with it. Never stored or shown. */
const linkPurposeSecrets = new WeakMap<LinkPurpose, { credential: string; token: string }>()

export function makeLinkPurpose(source: string): LinkPurpose {
  const identity = readGuestPurchaseIdentity()
  if (identity?.contextId !== source) throw new Error('缺少本机原购买凭据，不能凭编号认领或转移购买')
  const targetReference = getCurrentUserId()
  const token = getAccessToken()
  if (!token || !isUuid(targetReference)) throw new Error('请先登录您要绑定的已有墨灯账号')
  if (targetReference === source) throw new Error('当前已是原购买账号，无需绑定到另一个账号')
  if (identity.session?.ledgerScope === 'SANDBOX') throw new Error('Sandbox测试购买不能绑定到正式账号')
  const purpose = { sourceReference: source, targetReference, normalRevision: getAccountRevision() }
  linkPurposeSecrets.set(purpose, { credential: identity.credential, token })
  return purpose
}

export function isLinkPurposeCurrent(purpose: LinkPurpose): boolean {
  const secret = linkPurposeSecrets.get(purpose)
  try {
    const identity = readGuestPurchaseIdentity()
    return (
      secret !== undefined &&
      identity?.contextId === purpose.sourceReference &&
      identity.credential === secret.credential &&
      getAccessToken() === secret.token &&
      getCurrentUserId() === purpose.targetReference &&
      getAccountRevision() === purpose.normalRevision
    )
  } catch {
    return false
  }
}

export function getLinkPurposeSecret(purpose: LinkPurpose) {
  if (!isLinkPurposeCurrent(purpose)) throw new Error('源购买身份或目标登录账号已变化，请重新核对')
  return linkPurposeSecrets.get(purpose)!
}

// ---------- The record on the device ----------

/**
 *   record     event                                record     next
 *   none       about to confirm                     PENDING    the confirmation is sent
 *   none       about to confirm, not writable       none       nothing was sent
 *   PENDING    the server has done it               COMPLETED  shown
 *   PENDING    the server has refused this proposal none       a new preview
 *   PENDING    no answer, or one that is not sure   PENDING    only the state is asked for
 */
export interface GuestAccountLinkRecord {
  state: 'PENDING' | 'COMPLETED'
  sourceReference: string
  targetReference: string
  /** What was confirmed. */
  proposalId?: string
  linkId?: string
}

export const buildLinkRecordKey = (source: string, target: string) =>
  `apple_guest_account_link_pending_v1:${source}:${target}`

const readLinkRecord = (source: string, target: string) =>
  storage.get(buildLinkRecordKey(source, target)) as GuestAccountLinkRecord | undefined

export function isLinkPending(source: string, target = requireLinkTarget()): boolean {
  let record: GuestAccountLinkRecord | undefined
  try {
    record = readLinkRecord(source, target)
  } catch {
    throw new Error('无法读取绑定核对记录，请保留应用数据')
  }
  if (!record) return false
  const { sourceReference, targetReference, state } = record
  const isSound =
    sourceReference === source && targetReference === target && (state === 'PENDING' || state === 'COMPLETED')
  if (!isSound) throw new Error('原绑定记录待核对，请保留应用数据并仅查询状态')
  return state === 'PENDING'
}

export function writeLinkRecord(record: GuestAccountLinkRecord): void {
  try {
    storage.setVerified(buildLinkRecordKey(record.sourceReference, record.targetReference), record)
  } catch {
    throw new Error('无法保存绑定核对记录，本次未提交确认')
  }
}

/** Whether an Apple purchase of either is still to be settled: it could fall between the two. */
export const hasOpenPurchase = (source: string, target: string): boolean =>
  readPendingJournal().records.some(
    (record) =>
      isOpenRecord(record) &&
      [source, target].some((id) => id.toLowerCase() === record.owner.id.toLowerCase()),
  )

// ---------- The state at the server ----------

export interface CompletedLink {
  status: 'COMPLETED'
  sourceReference: string
  targetReference: string
  linkId: string
  transferredCoin: number
  transferredPoints: number
  completedAt: string
  legacyMonthlyCoupons?: { id: string; name: string; originalExpiresAt: string | null }[]
}

export type LinkStatus = CompletedLink | { status: 'NOT_LINKED' | 'PREPARED' | 'REQUIRES_REVIEW' }

const isAmount = (value: unknown) => Number.isSafeInteger(value) && (value as number) >= 0
const isDate = (value: unknown) => typeof value === 'string' && !Number.isNaN(Date.parse(value))

export function isLinkCompleted(
  reply: LinkStatus | null | undefined,
  source: string,
  target: string,
): reply is CompletedLink {
  if (reply?.status !== 'COMPLETED') return false
  const isSound =
    reply.sourceReference === source &&
    reply.targetReference === target &&
    Boolean(reply.linkId) &&
    isAmount(reply.transferredCoin) &&
    isAmount(reply.transferredPoints) &&
    isDate(reply.completedAt)
  if (!isSound) throw new Error('无法确认原账号绑定结果，请仅核对状态')
  return true
}

/** The link is made, whether or not this device can keep a note of it. */
function noteCompleted({ linkId, sourceReference, targetReference }: CompletedLink): void {
  try {
    writeLinkRecord({ state: 'COMPLETED', sourceReference, targetReference, linkId })
  } catch {}
}

export async function queryLinkStatus(source: string, target = requireLinkTarget()): Promise<LinkStatus> {
  if (requireLinkTarget() !== target) throw new Error('目标账号已变化，请使用原目标账号核对')
  if (!isUuid(source)) throw new Error('请使用原目标账号核对绑定状态')
  const revision = getAccountRevision()
  const assertTarget = () => {
    if (requireLinkTarget() !== target) throw new Error('目标账号已变化，请返回原账号核对')
  }
  const send = () =>
    requestAccountLink<LinkStatus>(path`/auth/guest/account-link/status?contextId=${source}`, {
      method: 'GET',
      bearer: getAccessToken(),
      guard: () => revision === getAccountRevision() && getCurrentUserId() === target,
    })
  const reply = await sendWithRenewal(send, assertTarget)
  assertTarget()
  if (isLinkCompleted(reply, source, target)) noteCompleted(reply)
  else if (!['NOT_LINKED', 'PREPARED', 'REQUIRES_REVIEW'].includes(reply?.status))
    throw new Error('原绑定状态尚未确认')
  return reply
}

// ---------- The preview ----------

export interface LinkEntitlement {
  entitlementKey: string
  resourceType: string
  resourceId: string | null
  validUntil: string | null
  unlimited: boolean
}

/** What would move, as the person sees and confirms it. */
export interface AccountLinkPreview {
  proposalId: string
  source: { accountReference: string }
  target: { accountReference: string; nickname: string }
  balanceCoin: number
  pointsBalance: number
  couponCount: number
  entitlements: LinkEntitlement[]
  canConfirm: boolean
  reviewReasons: string[]
  verificationCoverage: 'SERVER_RECORDED_ONLY'
  expiresAt: string
}

/** Beside each preview: what confirms it, and what it said when it was made. */
const linkProposalSecrets = new WeakMap<
  AccountLinkPreview,
  { purpose: LinkPurpose; confirmationToken: string; snapshot: string }
>()

const isText = (value: unknown) => typeof value === 'string'
const isFullText = (value: unknown) => isText(value) && value !== ''

function toPreview(
  answer: Partial<AccountLinkPreview> & { confirmationToken?: string },
  { sourceReference, targetReference }: LinkPurpose,
): AccountLinkPreview {
  const { source, target, entitlements, reviewReasons, ...rest } = answer ?? {}
  const isSound =
    source?.accountReference === sourceReference &&
    target?.accountReference === targetReference &&
    isText(target.nickname) &&
    isFullText(rest.proposalId) &&
    isFullText(rest.confirmationToken) &&
    [rest.balanceCoin, rest.pointsBalance, rest.couponCount].every(Number.isSafeInteger) &&
    Array.isArray(entitlements) &&
    Array.isArray(reviewReasons) &&
    reviewReasons.every(isText) &&
    typeof rest.canConfirm === 'boolean' &&
    rest.verificationCoverage === 'SERVER_RECORDED_ONLY' &&
    isDate(rest.expiresAt)
  if (!isSound) throw new Error('无法确认源账号、目标账号或权益摘要，本次未提交绑定')
  const isEntitlement = (one: Partial<LinkEntitlement> | null) =>
    isFullText(one?.entitlementKey) &&
    isText(one?.resourceType) &&
    (one?.resourceId === null || isText(one?.resourceId)) &&
    typeof one?.unlimited === 'boolean' &&
    (one.validUntil === null || isDate(one.validUntil))
  if (!entitlements.every(isEntitlement)) throw new Error('原权益或有效期信息待核，本次未提交绑定')
  return {
    proposalId: rest.proposalId!,
    source: { accountReference: sourceReference },
    target: { accountReference: targetReference, nickname: target.nickname },
    balanceCoin: rest.balanceCoin!,
    pointsBalance: rest.pointsBalance!,
    couponCount: rest.couponCount!,
    entitlements,
    canConfirm: rest.canConfirm!,
    reviewReasons,
    verificationCoverage: 'SERVER_RECORDED_ONLY',
    expiresAt: rest.expiresAt!,
  }
}

const linkPreviewFlights = createSingleFlight<AccountLinkPreview>()

export const previewAccountLink = (source: string): Promise<AccountLinkPreview> =>
  linkPreviewFlights(`${source}:${getCurrentUserId()}`, () => preview(source))

async function preview(source: string): Promise<AccountLinkPreview> {
  const purpose = makeLinkPurpose(source)
  const { targetReference } = purpose
  if (isLinkPending(source, targetReference)) throw new Error('上次绑定结果待核，请仅核对状态，不要重复提交')
  const isUnfinished = hasOpenPurchase(source, targetReference)
  const { credential, token } = getLinkPurposeSecret(purpose)
  const answer = await requestAccountLink<AccountLinkPreview & { confirmationToken: string }>(
    '/auth/guest/account-link/preview',
    {
      method: 'POST',
      bearer: token,
      guard: () => isLinkPurposeCurrent(purpose),
      body: {
        contextId: source,
        credential,
        expectedGuestUserId: source,
        expectedTargetUserId: targetReference,
        clientHasPendingPurchase: isUnfinished,
      },
    },
  )
  if (!isLinkPurposeCurrent(purpose)) throw new Error('源购买身份或目标账号已变化，请重新核对')
  const shown = toPreview(answer, purpose)
  if (isUnfinished) {
    shown.canConfirm = false
    shown.reviewReasons = [...shown.reviewReasons, '源账号或目标账号尚有未完成购买，请先核对原交易']
  }
  const { confirmationToken } = answer
  linkProposalSecrets.set(shown, { purpose, confirmationToken, snapshot: JSON.stringify(shown) })
  return shown
}

// ---------- The confirmation ----------

const linkConfirmFlights = createSingleFlight<CompletedLink>()

export const confirmAccountLink = (preview: AccountLinkPreview, agreed: boolean): Promise<CompletedLink> =>
  linkConfirmFlights(`${preview.source.accountReference}:${preview.target.accountReference}`, () =>
    confirm(preview, agreed),
  )

async function confirm(preview: AccountLinkPreview, agreed: boolean): Promise<CompletedLink> {
  const secret = linkProposalSecrets.get(preview)
  if (!secret || !agreed || secret.snapshot !== JSON.stringify(preview) || !preview.canConfirm)
    throw new Error('请先核对服务端摘要并明确勾选同意')
  const { purpose, confirmationToken } = secret
  const { sourceReference, targetReference } = purpose
  const { proposalId } = preview
  if (!isLinkPurposeCurrent(purpose)) throw new Error('源购买身份或目标账号已变化，请重新预览')
  if (isLinkPending(sourceReference, targetReference)) {
    const status = await queryLinkStatus(sourceReference)
    if (status.status === 'COMPLETED') return status
    throw new Error('原确认结果仍待核，请仅查询状态，不要重复提交')
  }
  if (Date.parse(preview.expiresAt) <= Date.now()) throw new Error('本次权益摘要已过期，请重新预览后确认')
  if (hasOpenPurchase(sourceReference, targetReference))
    throw new Error('源账号或目标账号尚有未完成购买，本次未提交确认')

  writeLinkRecord({ state: 'PENDING', sourceReference, targetReference, proposalId })
  try {
    const { credential, token } = getLinkPurposeSecret(purpose)
    const answer = await requestAccountLink<LinkStatus>('/auth/guest/account-link/confirm', {
      method: 'POST',
      bearer: token,
      guard: () => isLinkPurposeCurrent(purpose),
      body: {
        proposalId,
        confirmationToken,
        contextId: sourceReference,
        credential,
        expectedTargetUserId: targetReference,
      },
    })
    if (!isLinkPurposeCurrent(purpose)) throw new Error('目标账号已变化，原确认记录仍保留')
    if (!isLinkCompleted(answer, sourceReference, targetReference)) throw new Error('绑定确认结果尚待核对')
    noteCompleted(answer)
    return answer
  } catch (error) {
    if (error instanceof AccountLinkError && error.accountLinkRejection?.proposalId === proposalId) {
      discardRejectedAccountLink(preview, purpose)
      throw new Error('服务端已确认本次绑定未采用，原摘要已失效，请重新预览并核对后再确认')
    }
    const status = await queryLinkStatus(sourceReference, targetReference)
    if (status.status === 'COMPLETED') return status
    throw new Error('尚未确认绑定结果，请仅核对状态；原购买凭据与记录均保留')
  }
}

function discardRejectedAccountLink(preview: AccountLinkPreview, purpose: LinkPurpose): void {
  if (!isLinkPurposeCurrent(purpose)) throw new Error('目标账号已变化，原确认记录仍保留')
  const { sourceReference, targetReference } = purpose
  const isOurs =
    isLinkPending(sourceReference, targetReference) &&
    readLinkRecord(sourceReference, targetReference)?.proposalId === preview.proposalId
  if (!isOurs) throw new Error('原确认记录不匹配，请保留记录并仅核对状态')
  linkProposalSecrets.delete(preview)
  storage.remove(buildLinkRecordKey(sourceReference, targetReference))
  if (readLinkRecord(sourceReference, targetReference))
    throw new Error('无法核销本机确认记录，请保留记录并仅核对状态')
}
