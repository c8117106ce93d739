import { type Amount, formatDateTime, toAmount } from '@/core/format'
import { isRecord } from '@/core/server/isRecord'
import { formatShortOrderNo, type OrderItem } from '@/orders/order'
import { countPieces } from '@/orders/serverOrder'
import { splitEvidenceImages } from './reasonText'
import { makeTimeline, type Step, type TimelineStep } from './timeline'

/** A request about a paid order, as the server sends it: a refund, an exchange or a dispute. */
export interface RawAfterSale {
  id?: string
  orderId?: string
  type?: string
  status?: string
  amount?: Amount
  order?: { amount?: Amount; quantity?: Amount; createdAt?: string } | null
  /** May end with the addresses of its pictures. */
  reason?: string | null
  product?: { id?: string; title?: string; cover?: string; price?: Amount } | null
  /** An `AfterSaleNote` as JSON; plain words in old records. */
  logistics?: string | null
  createdAt?: string
  updatedAt?: string
}

export interface AfterSaleNote {
  returnAddress?: string
  company?: string
  logisticsNo?: string
  remark?: string
  inspection?: unknown
  legacyText?: string
}

export type AfterSaleType = 'refund_only' | 'refund_with_return' | 'exchange' | 'dispute' | 'other'
export type AfterSaleStatus = 'pending' | 'refunding' | 'approved' | 'completed' | 'rejected' | 'cancelled'

export interface ReturnLogistics extends Pick<AfterSaleNote, 'inspection' | 'remark'> {
  address: string
  company: string
  trackingNo: string
}

export interface AfterSaleSummary {
  id: string
  orderId: string
  orderNo: string
  type: AfterSaleType
  status: AfterSaleStatus
  reason: string
  amount: number
  product: OrderItem
  createdAt: string
  canCancel: boolean
}

export interface AfterSale extends AfterSaleSummary {
  images: string[]
  timeline: TimelineStep[]
  /** Once it is known where the goods go back to. */
  logistics?: ReturnLogistics
  rejectReason?: string
}

const typeWords: [AfterSaleType, string[]][] = [
  ['exchange', ['exchange']],
  ['refund_with_return', ['return', 'refund_with_return']],
  ['refund_only', ['', 'refund', 'refund_only']],
  ['dispute', ['not_received', 'not_as_described', 'quality_issue', 'other']],
]

export const normalizeAfterSaleType = (word?: string | null): AfterSaleType =>
  typeWords.find(([, words]) => words.includes((word ?? '').trim().toLowerCase()))?.[0] ?? 'other'

const typeTexts: Record<AfterSaleType, string> = {
  exchange: '换货',
  refund_with_return: '退货退款',
  refund_only: '仅退款',
  dispute: '交易申诉',
  other: '其他售后',
}

export const afterSaleTypeText = (type: AfterSaleType) => typeTexts[type]

/** Only these are about money. */
export const isRefundAfterSale = (type: AfterSaleType) =>
  type === 'refund_only' || type === 'refund_with_return'

const statusFromServer: Partial<Record<string, AfterSaleStatus>> = {
  PROCESSING: 'refunding',
  APPROVED: 'approved',
  COMPLETED: 'completed',
  REJECTED: 'rejected',
  CANCELLED: 'cancelled',
}

/** `heading` is what the record's own page calls it, where that differs. */
export const afterSaleStatuses: Record<
  AfterSaleStatus,
  { label: string; heading?: string; icon: string; tone?: string }
> = {
  pending: { label: '审核中', icon: 'clock', tone: 'info' },
  refunding: { label: '退款中', icon: 'package', tone: 'info' },
  approved: { label: '已通过', heading: '审核通过', icon: 'check-circle', tone: 'info' },
  completed: { label: '已完成', icon: 'check-circle', tone: 'success' },
  rejected: { label: '已驳回', heading: '已拒绝', icon: 'x-circle', tone: 'danger' },
  cancelled: { label: '已取消', icon: 'x-circle' },
}

function parseJsonOrText(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

export function parseAfterSaleLogistics(text?: string | null): AfterSaleNote {
  const note = parseJsonOrText(text ?? '')
  if (typeof note === 'string') return note.trim() ? { legacyText: note.trim() } : {}
  return isRecord(note) ? note : {}
}

function describeApproval(type: AfterSaleType, { company, logisticsNo }: AfterSaleNote): Step {
  if (type === 'refund_only') return ['approved', '退款已受理', '退款正在按原支付渠道处理']
  if (type === 'exchange') return ['approved', '换货处理中', '商家已同意换货申请']
  if (type !== 'refund_with_return') return ['approved', '审核通过', '售后事项正在处理']
  return logisticsNo
    ? ['approved', '等待商家收货验收', `已登记${company || '退货快递'} ${logisticsNo}`]
    : ['approved', '等待寄回商品', '请按退货地址寄回商品并登记运单号']
}

export function buildAfterSaleSteps(raw: RawAfterSale): TimelineStep[] {
  const type = normalizeAfterSaleType(raw.type)
  const note = parseAfterSaleLogistics(raw.logistics)
  const reviewed: Step = ['reviewing', '商家审核']
  const byStatus: Partial<Record<string, Step[]>> = {
    CANCELLED: [['cancelled', '已取消', '您已撤销本次售后申请']],
    REJECTED: [reviewed, ['rejected', '申请驳回', note.remark || note.legacyText || '本次售后申请未通过']],
    PENDING: [['reviewing', '商家审核中', '商家正在处理您的售后申请']],
    PROCESSING: [
      ['approved', type === 'refund_with_return' ? '退货已验收' : '审核通过'],
      ['refunding', '退款处理中', '退款已提交原支付渠道，请耐心等待'],
    ],
    APPROVED: [reviewed, describeApproval(type, note)],
  }
  const end: Step = isRefundAfterSale(type)
    ? ['completed', '退款完成', '退款已原路返回']
    : ['completed', '售后完成', '本次售后事项已完成']
  const steps = byStatus[raw.status ?? ''] ?? [reviewed, ['approved', '审核通过'], end]
  return makeTimeline(raw, '您的售后申请已提交', steps)
}

export const toAfterSaleSummary = (raw: RawAfterSale): AfterSaleSummary => ({
  id: raw.id ?? '',
  orderId: raw.orderId ?? '',
  orderNo: formatShortOrderNo(raw.orderId ?? ''),
  type: normalizeAfterSaleType(raw.type),
  status: statusFromServer[raw.status ?? ''] ?? 'pending',
  reason: raw.reason ?? '',
  amount: toAmount(raw.amount ?? raw.order?.amount),
  product: {
    id: raw.product?.id ?? '',
    name: raw.product?.title || '商品',
    cover: raw.product?.cover ?? '',
    skuName: '',
    price: toAmount(raw.product?.price),
    quantity: countPieces(raw.order ?? {}),
  },
  createdAt: formatDateTime(raw.createdAt),
  canCancel: raw.status === 'PENDING',
})

export function toAfterSale(raw: RawAfterSale): AfterSale {
  const summary = toAfterSaleSummary(raw)
  const note = parseAfterSaleLogistics(raw.logistics)
  const { company = '', logisticsNo: trackingNo = '', inspection, remark, legacyText } = note
  const address = note.returnAddress || (summary.type === 'refund_with_return' && legacyText)
  return {
    ...summary,
    ...splitEvidenceImages(raw.reason),
    timeline: buildAfterSaleSteps(raw),
    ...(address && { logistics: { address, company, trackingNo, inspection, remark } }),
    ...(summary.status === 'rejected' && {
      rejectReason: remark || legacyText || '商家未通过本次售后申请，如有疑问请联系客服',
    }),
  }
}
