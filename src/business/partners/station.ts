import { type Amount, formatPartnerDate } from '@/core/format'
import { parsePartnerNumber } from './partnerNumber'

/** The own station, as the server sends it. */
export interface StationRecord {
  id: string
  name: string
  code: string
  logo?: string
  themeColor?: string
  intro?: string
  /** "PENDING" until it is paid for, "ACTIVE", "EXPIRED" or "DISABLED". */
  status?: string
  templateId?: string
  createdAt?: string
  expireAt?: string
  user?: { nickname?: string; avatar?: string }
  totalEarning?: Amount
  monthEarning?: Amount
  monthOrders?: Amount
  /** The customers who are bound to it. */
  lockedUsers?: Amount
  selfPurchaseSaved?: Amount
}

export type StationStatus = 'active' | 'pending' | 'expired' | 'paused'

const stationStatusMap: Partial<Record<string, StationStatus>> = {
  ACTIVE: 'active',
  PENDING: 'pending',
  EXPIRED: 'expired',
  DISABLED: 'paused',
}

export const stationStatusTable: Record<StationStatus, { label: string; tone: string }> = {
  active: { label: '运营中', tone: 'success' },
  pending: { label: '待支付', tone: 'warning' },
  expired: { label: '已过期', tone: 'warning' },
  paused: { label: '已暂停', tone: 'danger' },
}

export const defaultThemeColor = '#C41E3A'

const toIdentity = ({ id, name, code, logo, status = '', createdAt }: StationRecord) => ({
  id,
  name: name || '',
  code: code || '',
  logo: logo || '',
  status: stationStatusMap[status] ?? 'active',
  createTime: formatPartnerDate(createdAt),
})

export const toStationPanelInfo = (record: StationRecord) => ({
  ...toIdentity(record),
  expireTime: formatPartnerDate(record.expireAt) || '长期有效',
})
export type StationPanelInfo = ReturnType<typeof toStationPanelInfo>

export const toStationConfig = (record: StationRecord) => ({
  ...toIdentity(record),
  intro: record.intro || '',
  themeColor: record.themeColor || defaultThemeColor,
  templateId: record.templateId || 'default',
  masterNickname: record.user?.nickname || '',
  masterAvatar: record.user?.avatar || '',
  totalEarning: parsePartnerNumber(record.totalEarning),
  monthEarning: parsePartnerNumber(record.monthEarning),
  monthOrders: parsePartnerNumber(record.monthOrders),
  lockedUsers: parsePartnerNumber(record.lockedUsers),
})
export type StationConfig = ReturnType<typeof toStationConfig>

export interface StationMetricCard {
  label: string
  value: number
  unit: string
  icon: 'revenue' | 'total' | 'orders' | 'users'
}

/** In yuan. */
export interface StationBalance {
  totalEarning: number
  monthEarning: number
  pendingSettlement: number
  nextSettleDate: string
  remainingDays: number
  selfPurchaseSaved: number
}
