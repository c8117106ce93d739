import type { Standing } from '@/business/merchant/office/shop'

export interface MerchantViolation {
  id: string
  /** A key of `violationSeverities`. */
  type: string
  title: string
  description: string
  status: string
  /** Yuan. */
  penalty?: number | string
  appeal?: string
  appealAt?: string
  createdAt: string
}

export const violationSeverities: Record<string, Standing> = {
  MINOR: { label: '轻微', tone: 'gold' },
  MODERATE: { label: '中度', tone: 'warning' },
  SEVERE: { label: '严重', tone: 'danger' },
}

export const violationStatuses: Record<string, Standing> = {
  PENDING: { label: '待处理', tone: 'danger' },
  CONFIRMED: { label: '已确认' },
  DISMISSED: { label: '已撤销', tone: 'success' },
}

export const mayAppeal = ({ status, appeal }: MerchantViolation) => status === 'PENDING' && !appeal
