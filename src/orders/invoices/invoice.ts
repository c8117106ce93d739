import { type Amount, formatDateTime, toAmount } from '@/core/format'
import { formatShortOrderNo } from '@/orders/order'
import type { RawOrder } from '@/orders/serverOrder'

export type InvoiceType = 'personal' | 'company'
export type InvoiceStatus = 'pending' | 'processing' | 'completed' | 'rejected' | 'voided'

export interface RawInvoice {
  id?: string
  orderId?: string
  type?: string
  title?: string
  taxNo?: string
  amount?: Amount
  status?: string
  createdAt?: string
  invoiceUrl?: string
  expressNo?: string
}

export interface Invoice {
  id: string
  orderId: string
  orderNo: string
  type: InvoiceType
  title: string
  taxNumber?: string
  amount: number
  status: InvoiceStatus
  createdAt: string
  invoiceUrl?: string
  expressNo?: string
}

/** An order for which an invoice can be asked. */
export interface InvoiceOrder {
  orderId: string
  orderNo: string
  amount: number
  createdAt: string
  productName: string
}

export const invoiceTypes: { key: InvoiceType; label: string; desc: string }[] = [
  { key: 'personal', label: '个人发票', desc: '个人消费使用' },
  { key: 'company', label: '企业发票', desc: '公司报销使用' },
]

export const invoiceStatusStyles: Record<InvoiceStatus, { label: string; tone?: string }> = {
  pending: { label: '待处理', tone: 'info' },
  processing: { label: '开票中', tone: 'info' },
  completed: { label: '已开具', tone: 'success' },
  rejected: { label: '已驳回', tone: 'danger' },
  voided: { label: '已作废' },
}

const statusFromServer: Partial<Record<string, InvoiceStatus>> = {
  PENDING: 'pending',
  ISSUED: 'completed',
  MAILED: 'completed',
  REJECTED: 'rejected',
  VOIDED: 'voided',
}

export const toInvoice = (raw: RawInvoice): Invoice => ({
  id: raw.id ?? '',
  orderId: raw.orderId ?? '',
  orderNo: formatShortOrderNo(raw.orderId ?? ''),
  type: raw.type === 'COMPANY' ? 'company' : 'personal',
  title: raw.title || '发票',
  taxNumber: raw.taxNo || undefined,
  amount: toAmount(raw.amount),
  status: statusFromServer[raw.status ?? ''] ?? 'processing',
  createdAt: formatDateTime(raw.createdAt),
  invoiceUrl: raw.invoiceUrl || undefined,
  expressNo: raw.expressNo || undefined,
})

export const toInvoiceOrder = ({
  id = '',
  product,
  title,
  payAmount,
  amount,
  createdAt,
}: RawOrder): InvoiceOrder => ({
  orderId: id,
  orderNo: formatShortOrderNo(id),
  amount: toAmount(payAmount ?? amount),
  createdAt: formatDateTime(createdAt),
  productName: product?.title || title || '消费订单',
})
