import type { Amount } from '@/core/format'

export interface ManagedBrandContext {
  applicationId: string
  brand?: { name?: string }
  /** Who has registered the app. */
  applicationSubject?: string
  /** Who answers for trading, delivery and after-sales. */
  tradingSubject?: string
  /** "EXPIRED_RESTRICTED" when the brand's term has run out: it sells nothing, and still serves its orders. */
  operatingStatus: string
}

/** A product or a course. */
export interface ManagedItem {
  id: string
  title: string
  intro: string
  detail?: string
  price: Amount
}

export interface ManagedChapter {
  id: string
  title: string
}

export interface ManagedOrder {
  id: string
  /** "COURSE"; all else is a product. */
  type: string
  amount: Amount
  status: string
}

export interface ManagedAfterSale {
  id: string
  status: string
  reason: string
}

const managedStatusLabels: Partial<Record<string, { label: string; tone?: string }>> = {
  PENDING: { label: '待处理', tone: 'warning' },
  PAID: { label: '已支付', tone: 'info' },
  SHIPPED: { label: '已发货', tone: 'info' },
  COMPLETED: { label: '已完成', tone: 'success' },
  CANCELLED: { label: '已取消' },
  APPROVED: { label: '审核通过', tone: 'success' },
  REJECTED: { label: '已拒绝', tone: 'danger' },
  REFUNDED: { label: '已退款' },
}

/** Of an order or an after-sale; one that is not known is shown as it came. */
export const describeStatus = (status: string) => managedStatusLabels[status] ?? { label: status }

export const managedAfterSaleTypes = [
  { key: 'refund_only', label: '仅退款' },
  { key: 'refund_with_return', label: '退货退款' },
  { key: 'exchange', label: '换货' },
]

export const isFree = ({ price }: ManagedItem) => Number(price) === 0

export const makeBrandRequestKey = () =>
  `brand-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 14)}`
