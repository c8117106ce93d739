import { formatDateTime, toAmount } from '@/core/format'
import { formatShortOrderNo } from '@/orders/order'
import { countPieces, pricePerPiece, type RawOrder } from '@/orders/serverOrder'
import { type RawAfterSale, toAfterSale, toAfterSaleSummary } from './afterSale'
import { cleanGarbledText, joinReason, longestReason } from './reasonText'
import { makeTimeline, type Step, type TimelineStep } from './timeline'

export type DisputeStatus = 'pending' | 'processing' | 'resolved' | 'rejected' | 'cancelled'

export interface DisputeOrder {
  orderId: string
  orderNo: string
  productName: string
  productCover: string
  amount: number
  /** Of one piece. */
  price: number
  quantity: number
  createdAt: string
}

/** An after-sale of any type, as the page of disputes shows it. */
export interface DisputeListItem extends Omit<DisputeOrder, 'amount' | 'price' | 'quantity'> {
  id: string
  /** In words. */
  type: string
  status: DisputeStatus
}

export interface DisputeDetail extends DisputeListItem {
  description: string
  expectation: string
  images: string[]
  order: DisputeOrder
  timeline: TimelineStep[]
  canCancel: boolean
}

export const disputeTypes = [
  { key: 'not_received', label: '未收到货', desc: '已付款但未收到商品' },
  { key: 'not_as_described', label: '商品不符', desc: '收到的商品与描述不符' },
  { key: 'quality_issue', label: '质量问题', desc: '商品存在质量缺陷' },
  { key: 'other', label: '其他问题', desc: '其他交易纠纷' },
]

export const afterSaleTypeLabels: Partial<Record<string, string>> = {
  refund: '仅退款',
  refund_only: '仅退款',
  return: '退货退款',
  refund_with_return: '退货退款',
  exchange: '换货',
  ...Object.fromEntries(disputeTypes.map(({ key, label }) => [key, label])),
}

const disputeStatusFromServer: Partial<Record<string, DisputeStatus>> = {
  PROCESSING: 'processing',
  APPROVED: 'resolved',
  COMPLETED: 'resolved',
  REJECTED: 'rejected',
  CANCELLED: 'cancelled',
}

export const disputeStatusStyles: Record<DisputeStatus, { label: string; icon: string; tone?: string }> = {
  pending: { label: '待处理', icon: 'clock', tone: 'info' },
  processing: { label: '处理中', icon: 'clock', tone: 'info' },
  resolved: { label: '已解决', icon: 'check', tone: 'success' },
  rejected: { label: '已驳回', icon: 'x-circle', tone: 'danger' },
  cancelled: { label: '已取消', icon: 'x-circle' },
}

const wishMark = '期望：'

/** When the whole is too long the description gives way: what the buyer wants must arrive. */
export function writeDisputeReason(type: string, description: string, expectation = ''): string {
  const label = afterSaleTypeLabels[type] ?? type
  const wish = expectation && wishMark + expectation
  const room = longestReason - joinReason([label, wish]).length - 1
  return joinReason([label, description.slice(0, Math.max(0, room)), wish])
}

export function buildDisputeTimeline(raw: RawAfterSale): TimelineStep[] {
  const processing: Step = ['processing', '商家处理中', '商家正在处理您的售后申请']
  const byStatus: Partial<Record<string, Step[]>> = {
    CANCELLED: [['cancelled', '已撤销', '您已撤销本次售后申请']],
    REJECTED: [['rejected', '审核未通过', '商家未通过本次售后申请']],
    PENDING: [processing],
    PROCESSING: [processing],
  }
  const steps = byStatus[raw.status ?? ''] ?? [processing, ['completed', '处理完成', '售后已处理完成']]
  return makeTimeline(raw, '您已成功提交售后申请', steps)
}

export function toDisputeOrder(raw: RawOrder): DisputeOrder {
  const { id = '', product, payAmount, amount, createdAt } = raw
  return {
    orderId: id,
    orderNo: formatShortOrderNo(id),
    productName: product?.title || '商品',
    productCover: product?.cover ?? '',
    amount: toAmount(payAmount ?? amount),
    price: pricePerPiece(raw),
    quantity: countPieces(raw),
    createdAt: formatDateTime(createdAt),
  }
}

export function normalizeDisputeListItem(raw: RawAfterSale): DisputeListItem {
  const { id, orderId, orderNo, product, createdAt } = toAfterSaleSummary(raw)
  return {
    id,
    orderId,
    orderNo,
    type: afterSaleTypeLabels[raw.type ?? ''] ?? raw.type ?? '',
    status: disputeStatusFromServer[raw.status ?? ''] ?? 'pending',
    productName: product.name,
    productCover: product.cover,
    createdAt,
  }
}

export function toDisputeDetail(raw: RawAfterSale): DisputeDetail {
  const { orderId: id, reason, images, amount, canCancel, product } = toAfterSale(raw)
  const said = cleanGarbledText(reason)
  const at = said.lastIndexOf(`；${wishMark}`)
  return {
    ...normalizeDisputeListItem(raw),
    description: at < 0 ? said : said.slice(0, at),
    expectation: at < 0 ? '' : said.slice(at + 1 + wishMark.length),
    images,
    order: toDisputeOrder({
      id,
      product: raw.product,
      amount,
      goodsAmount: product.price * product.quantity || undefined,
      quantity: product.quantity,
      createdAt: raw.order?.createdAt ?? raw.createdAt,
    }),
    timeline: buildDisputeTimeline(raw),
    canCancel,
  }
}
