import { isRefusal } from '@/core/server/apiAnswer'
import { path } from '@/core/server/path'
import {
  buildSupportAttemptKey,
  getPurchaseRecord,
  listPurchaseFeedback,
  type PurchaseFeedback,
  type PurchaseKind,
  type PurchaseOwner,
  type PurchaseRecord,
  readSupportAttempt,
  requestPurchaseApi,
  type SupportAttempt,
  saveSupportAttempt,
} from '@/payments/apple/purchaseOwner'
import { removeStorage } from '@/platform/storage'
import { createUuid } from '@/platform/uuid'
import type { FeedbackForm } from './feedback'

export interface PurchaseLocator {
  kind: PurchaseKind
  id: string
}

export function needPurchaseLocator(kind = '', id = ''): PurchaseLocator {
  if (!/^(IAP|MEMBER_COIN|DIRECT)$/.test(kind) || !/^[\w-]{1,128}$/.test(id))
    throw new Error('订单定位信息无效，请从本人购买记录重新进入')
  return { kind: kind as PurchaseKind, id }
}

/** A request whose answer was lost is confirmed by finding its ticket. */
function settleAttempt(owner: PurchaseOwner, purchase: PurchaseRecord, tickets: PurchaseFeedback[]) {
  const { kind, recordId, originUserId } = purchase
  const attempt = readSupportAttempt(owner, kind, recordId)
  const ticket = tickets.find(
    ({ purchaseAssociation: its }) =>
      its?.kind === kind &&
      its.purchaseId === recordId &&
      its.originUserId === originUserId &&
      its.requestId === attempt?.requestId,
  )
  if (!attempt || !ticket) return attempt
  const confirmed: SupportAttempt = { ...attempt, state: 'CONFIRMED', id: ticket.id }
  saveSupportAttempt(owner, kind, recordId, confirmed)
  return confirmed
}

export async function loadAfterSales(owner: PurchaseOwner, locator?: PurchaseLocator) {
  const [{ records }, purchase] = await Promise.all([
    listPurchaseFeedback(owner),
    locator && getPurchaseRecord(owner, locator.kind, locator.id),
  ])
  return { records, purchase, attempt: purchase && settleAttempt(owner, purchase, records) }
}

/** Until the outcome of a request is known, it is sent again under the same id; a clear no frees the purchase. */
export async function sendAfterSales(
  owner: PurchaseOwner,
  { kind, id }: PurchaseLocator,
  form: FeedbackForm,
) {
  const { originUserId } = await getPurchaseRecord(owner, kind, id) // also tells the owner's ledger
  const open = readSupportAttempt(owner, kind, id)
  const requestId = open?.state === 'PENDING' ? open.requestId : createUuid()
  saveSupportAttempt(owner, kind, id, { requestId, state: 'PENDING' })

  const body = { ...form, contact: form.contact || undefined, requestId }
  const answer = await requestPurchaseApi<{ success?: boolean; id?: string; originUserId?: string }>(
    owner,
    path`purchases/${kind}/${id}/feedback`,
    { method: 'POST', body, usesKnownLedger: true },
  ).catch((error) => {
    if (isRefusal(error)) removeStorage(buildSupportAttemptKey(owner, kind, id))
    throw error
  })
  if (answer.originUserId !== originUserId) throw new Error('反馈原订单归属待核，请保留原请求编号')
  if (answer.success !== true || !answer.id) throw new Error('反馈结果待核，请查看原处理记录')
  saveSupportAttempt(owner, kind, id, { requestId, state: 'CONFIRMED', id: answer.id })
  return answer.id
}
