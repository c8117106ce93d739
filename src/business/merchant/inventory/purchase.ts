import { readCount } from '@/core/format'
import type { SentNumber } from '@/core/server/sent'
import type { StockLine } from './stock'

export interface Supplier {
  id: string
  name: string
  contactName?: string
  contactPhone?: string
  leadTimeDays?: number
  purchaseCount: number
  status: string
}

export interface PurchaseOrderLine {
  id: string
  productTitle: string
  skuLabel?: string
  quantity: number
  receivedQuantity: number
  rejectedQuantity?: number
}

export interface PurchaseOrder {
  id: string
  orderNo: string
  supplierName: string
  status: string
  /** Yuan. */
  totalAmount: SentNumber
  expectedAt?: string
  contactName?: string
  contactPhone?: string
  remark?: string
  items: PurchaseOrderLine[]
}

export interface PurchaseDraft
  extends Pick<PurchaseOrder, 'supplierName' | 'expectedAt' | 'contactName' | 'contactPhone' | 'remark'> {
  supplierId?: string
  items: (StockLine & { quantity: number; unitCost: number })[]
}

export interface PurchaseReceiptLine {
  id: string
  productTitle: string
  skuLabel?: string
  acceptedQuantity: number
  rejectedQuantity: number
  rejectionReason?: string
}

/** One batch that has arrived. */
export interface PurchaseReceipt {
  id: string
  receiptNo: string
  receivedAt: string
  warehouseName?: string
  remark?: string
  items: PurchaseReceiptLine[]
}

export interface BatchLine {
  itemId: string
  /** Accepted. */
  quantity: number
  rejectedQuantity: number
  rejectionReason?: string
}

export interface Batch {
  warehouseName?: string
  remark?: string
  items: BatchLine[]
}

/** What is typed for one line of a batch. */
export interface BatchEntry {
  line: PurchaseOrderLine
  accepted: string
  rejected: string
  reason: string
}

export const purchaseStatusFilters: { key: string; label: string; statuses?: string[] }[] = [
  { key: 'ACTIVE', label: '进行中', statuses: ['DRAFT', 'ORDERED', 'PARTIALLY_RECEIVED'] },
  { key: 'DRAFT', label: '待确认', statuses: ['DRAFT'] },
  { key: 'ORDERED', label: '待到货', statuses: ['ORDERED'] },
  { key: 'PARTIALLY_RECEIVED', label: '部分到货', statuses: ['PARTIALLY_RECEIVED'] },
  { key: 'RECEIVED', label: '已完成', statuses: ['RECEIVED'] },
  { key: 'CANCELLED', label: '已取消', statuses: ['CANCELLED'] },
  { key: 'ALL', label: '全部' },
]

const purchaseOrderStatusLabels: Record<string, { label: string; tone?: string }> = {
  DRAFT: { label: '草稿', tone: 'warning' },
  ORDERED: { label: '待到货', tone: 'info' },
  PARTIALLY_RECEIVED: { label: '部分到货', tone: 'info' },
  RECEIVED: { label: '已完成', tone: 'success' },
  CANCELLED: { label: '已取消' },
}

type Standing = Pick<PurchaseOrder, 'status' | 'expectedAt'>

export const isOnItsWay = ({ status }: Standing): boolean =>
  status === 'ORDERED' || status === 'PARTIALLY_RECEIVED'

export const mayBeCancelled = ({ status }: Standing): boolean => status === 'DRAFT' || status === 'ORDERED'

export const isOverdue = (order: Standing): boolean =>
  isOnItsWay(order) && Date.parse(order.expectedAt ?? '') < Date.now()

export const describePurchaseStatus = (order: Standing) =>
  isOverdue(order)
    ? { label: '已逾期', tone: 'danger' }
    : (purchaseOrderStatusLabels[order.status] ?? { label: order.status })

export const countInspected = (line: PurchaseOrderLine): number =>
  line.receivedQuantity + (line.rejectedQuantity ?? 0)

export const countRemaining = (line: PurchaseOrderLine): number =>
  Math.max(0, line.quantity - countInspected(line))

export const sumEntries = (entries: BatchEntry[], field: 'accepted' | 'rejected'): number =>
  entries.reduce((sum, entry) => sum + (readCount(entry[field]) ?? 0), 0)

/** The lines that have arrived. Throws the first thing that is wrong. */
export function readBatchLines(entries: BatchEntry[]): BatchLine[] {
  const lines = entries.flatMap(({ line, accepted, rejected, reason }): BatchLine[] => {
    const remaining = countRemaining(line)
    if (!remaining) return []
    const [quantity, rejectedQuantity] = [accepted, rejected].map((entry) => readCount(entry.trim() || '0'))
    if (quantity === undefined || rejectedQuantity === undefined || quantity + rejectedQuantity > remaining)
      throw new Error(`${line.productTitle} 合格与拒收合计应为 0-${remaining}`)
    if (rejectedQuantity && !reason.trim()) throw new Error(`${line.productTitle} 请填写拒收原因`)
    const rejectionReason = rejectedQuantity ? reason.trim() : undefined
    return quantity + rejectedQuantity
      ? [{ itemId: line.id, quantity, rejectedQuantity, rejectionReason }]
      : []
  })
  if (!lines.length) throw new Error('本批没有填写验收数量')
  return lines
}
