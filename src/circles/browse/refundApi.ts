import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getRecord, postJson } from '@/core/server/requestClient'
import { type Sent, toNumber } from '@/core/server/sent'
import { type RefundRecord, toRefundPreview, toRefundRecord } from './refund'

// Every read rejects when it fails: an empty list would say that no money is waiting.
const readRefunds = async (address: string) =>
  listIn<RefundRecord>(await getJson(address), 'data').map(toRefundRecord)

export const fetchMyCircleRefunds = () => readRefunds('/circle-refund/my')

/** Of all circles that the person owns. */
export const fetchOwnerPendingRefunds = () => readRefunds('/circle-refund/owner-pending')

export const fetchOwnerReviewedRefunds = (limit: number, offset: number) =>
  readRefunds(path`/circle-refund/owner-reviewed?limit=${limit}&offset=${offset}`)

export const reviewCircleRefund = (id: string, approve: boolean, rejectReason?: string) =>
  postJson(path`/circle-refund/${id}/owner-review`, { approve, rejectReason: rejectReason || undefined })

export const fetchRefundPreview = async (circleId: string) =>
  toRefundPreview(await getRecord(path`/circle-refund/preview/${circleId}`))

/** Refused when the server's amount is no longer the one that the member has seen. */
export const applyCircleRefund = (circleId: string, reason: string, expectedActualRefund: number) =>
  postJson(path`/circle-refund/apply/${circleId}`, { reason: reason || undefined, expectedActualRefund })

/** What is left of refunds from the time before they went back the way they were paid. */
export async function fetchLegacyRefundWallet() {
  const { balance } = await getRecord<Sent<{ balance: number }>>('/circle-refund/wallet')
  return { balance: toNumber(balance) }
}
