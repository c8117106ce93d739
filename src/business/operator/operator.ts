import { parsePartnerNumber } from '@/business/partners/partnerNumber'
import { type Amount, formatPartnerDate } from '@/core/format'

/** The signed-in person's operator account, as the server sends it. */
export interface OperatorRecord {
  id: string
  level?: string
  /** "ACTIVE" while in service. */
  status?: string
  expireAt?: string
  brandName?: string
  user?: { nickname?: string }
  containQuota?: Amount
  usedQuota?: Amount
  stationCount?: Amount
  /** This month's management bonus. */
  monthEarning?: Amount
}

export interface OperatorSummary {
  id: string
  status: string
  expireAt?: string
}

export interface OperatorPlan {
  level: string
  /** In yuan. */
  price?: number
  serviceMonths?: number
  /** Stations, the own one included. */
  quotaTotal?: number
  /** 0.1 for 10 %. */
  managementRate?: number
}

/** A plan in the figures that its pages name. */
export const toPlanFigures = ({ price, serviceMonths, quotaTotal, managementRate }: OperatorPlan) => ({
  price: price ?? 0,
  months: serviceMonths ?? 0,
  places: quotaTotal ?? 0,
  invitations: Math.max(0, (quotaTotal ?? 1) - 1),
  percent: Math.round((managementRate ?? 0) * 100),
})
export type PlanFigures = ReturnType<typeof toPlanFigures>

const operatorLevelLabels: Partial<Record<string, string>> = {
  SILVER: '白银运营商',
  GOLD: '黄金运营商',
  DIAMOND: '钻石运营商',
  BLACK_GOLD: '黑金运营商',
}

const statusLabels: Partial<Record<string, string>> = {
  ACTIVE: '服务中',
  EXPIRED: '已到期，可续费恢复',
  DISABLED: '平台停用',
}

export const nameOperatorStatus = (status: string) => statusLabels[status] ?? status

export const toOperatorPanelInfo = ({ brandName, user, level = '' }: OperatorRecord) => ({
  name: brandName || user?.nickname || '我的运营中心',
  level: operatorLevelLabels[level] ?? '运营商',
})

export function toQuotaSummary(totalSent: unknown, usedSent: unknown) {
  const [total, used] = [totalSent, usedSent].map(parsePartnerNumber)
  return { total, used, available: Math.max(0, total - used) }
}
export type QuotaSummary = ReturnType<typeof toQuotaSummary>

/** From 0 to 1. */
export const shareUsed = ({ used, total }: { used: number; total: number }) =>
  Math.min(1, used / (total || 1))

export const toOperatorDashboard = (record: OperatorRecord) => ({
  ...toOperatorPanelInfo(record),
  status: record.status ?? '',
  expireAt: formatPartnerDate(record.expireAt),
  quota: toQuotaSummary(record.containQuota, record.usedQuota),
  earnings: { thisMonth: parsePartnerNumber(record.monthEarning) },
})
export type OperatorDashboard = ReturnType<typeof toOperatorDashboard>
