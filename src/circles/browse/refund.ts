import { toCents } from '@/core/format'
import { type Sent, toId, toNumber } from '@/core/server/sent'

/** In yuan and whole days. The server computes all of them; the app only shows and compares. */
export interface RefundFigures {
  paidAmount: number
  dailyCost: number
  usedDays: number
  /** What the remaining days are worth, before the fee. */
  refundBase: number
  feeAmount: number
  actualRefund: number
}

type Verdict = 'pending' | 'approved' | 'rejected'

/** The owner reviews first, then the platform; then the payment channel gives the money back. */
export type RefundCourse = Sent<{
  ownerStatus: Verdict
  adminStatus: Verdict
  refundStatus: 'refunding' | 'refunded' | 'failed'
  ownerRejectReason: string
  adminRejectReason: string
  /** "ORIGINAL" for the way it was paid. Earlier refunds went into a wallet that the platform settles by hand. */
  refundDestination: string
  channelStatus: string
  createdAt: string
  ownerReviewedAt: string
  adminReviewedAt: string
  refundedAt: string
}>

/** A member's request to leave a paid circle. The membership ends when the money is back. */
export interface RefundRecord extends RefundFigures, RefundCourse {
  id: string
  circleId: string
  circleName: string
  userId: string
  userNickname: string
  userAvatar: string
  reason: string
}

/** What leaving would pay back now. */
export interface RefundPreview extends RefundFigures {
  orderId: string | null
  /** Of `refundBase`, from 0 to 1. */
  feeRate: number
}

export const usualFeeRate = 0.2

const toFigures = (raw: Sent<RefundFigures> | null): RefundFigures => ({
  paidAmount: toNumber(raw?.paidAmount),
  dailyCost: toNumber(raw?.dailyCost),
  usedDays: toNumber(raw?.usedDays),
  refundBase: toNumber(raw?.refundBase),
  feeAmount: toNumber(raw?.feeAmount),
  actualRefund: toNumber(raw?.actualRefund),
})

export const toRefundRecord = (raw: Sent<RefundRecord>): RefundRecord => ({
  ...raw,
  ...toFigures(raw),
  id: toId(raw.id),
  circleId: toId(raw.circleId),
  circleName: raw.circleName ?? '',
  userId: toId(raw.userId),
  userNickname: raw.userNickname ?? '用户',
  userAvatar: raw.userAvatar ?? '',
  reason: raw.reason ?? '',
})

export const toRefundPreview = (raw: Sent<RefundPreview> | null): RefundPreview => ({
  ...toFigures(raw),
  orderId: raw?.orderId ?? null,
  feeRate: toNumber(raw?.feeRate) || usualFeeRate,
})

export const isSameOffer = (one: RefundFigures, other: RefundFigures) =>
  one.usedDays === other.usedDays && toCents(one.actualRefund) === toCents(other.actualRefund)

export const isRefundUnderWay = ({ ownerStatus, adminStatus, refundStatus }: RefundCourse) =>
  refundStatus === 'refunding' || ownerStatus === 'pending' || adminStatus === 'pending'
