import type { OrderItem } from '@/orders/order'
import {
  type AfterSaleStatus,
  isRefundAfterSale,
  normalizeAfterSaleType,
  type RawAfterSale,
  toAfterSale,
} from './afterSale'
import { cleanGarbledText } from './reasonText'
import { makeTimeline, type Step, type TimelineStep } from './timeline'

export type RefundStatus =
  'merchant_review' | 'return_pending' | 'refunding' | 'completed' | 'rejected' | 'cancelled'

/** An after-sale as the one who waits for the money sees it. */
export interface RefundProgress {
  id: string
  orderId: string
  orderNo: string
  type: 'refund_only' | 'return_refund'
  status: RefundStatus
  reason: string
  amount: number
  product?: OrderItem
  timeline: TimelineStep[]
  createdAt: string
  canCancel: boolean
}

const steps = {
  pending: ['merchant_review', '审核中', '退款申请正在审核'],
  approved: ['return_pending', '待退货', '退货退款申请已同意，请按售后说明退回商品'],
  refunding: ['refunding', '退款处理中', '退款已提交支付渠道，到账时间以渠道为准'],
  completed: ['completed', '退款处理完成', '退款渠道已确认处理完成，请核对原支付账户'],
  rejected: ['rejected', '申请未通过', '本次退款申请未通过，请查看售后详情或联系客服'],
  cancelled: ['cancelled', '申请已撤销', '本次退款申请已撤销'],
} satisfies Record<AfterSaleStatus, Step & { 0: RefundStatus }>

export const isRefundOf = (orderId: string, { type, ...raw }: RawAfterSale) =>
  raw.orderId === orderId && Boolean(type) && isRefundAfterSale(normalizeAfterSaleType(type))

export function toRefundProgress(raw: RawAfterSale): RefundProgress {
  const { id, orderId, orderNo, type, status, reason, amount, product, createdAt, canCancel } =
    toAfterSale(raw)
  return {
    id,
    orderId,
    orderNo,
    type: type === 'refund_with_return' ? 'return_refund' : 'refund_only',
    status: steps[status][0],
    reason: cleanGarbledText(reason),
    amount,
    ...(raw.product && { product }),
    timeline: makeTimeline(raw, '退款申请已提交', [steps[status]]),
    createdAt,
    canCancel,
  }
}
