import { formatDateTime } from '@/core/format'
import { type Address, type RawAddress, toAddress } from '@/orders/addresses/address'
import { formatShortOrderNo } from './order'

export interface LogisticsTrack {
  status: string
  description: string
  time: string
  location: string
  isCurrent: boolean
}

export interface OrderLogistics {
  orderId: string
  orderNo: string
  company: string
  trackingNo: string
  status: string
  receiver: Address
  /** The newest first. */
  tracks: LogisticsTrack[]
}

interface RawTrack {
  time?: string
  status?: string
  desc?: string
  description?: string
  location?: string
}

export interface LogisticsAnswer {
  logistics?:
    | (RawAddress & { company?: string; logisticsNo?: string; status?: string; trackingData?: unknown })
    | null
  order?: { status?: string } | null
}

/** What the carrier says. */
export interface TrackingAnswer {
  state?: string | number
  tracks?: RawTrack[]
}

const toTrack = (raw: RawTrack, index: number): LogisticsTrack => ({
  status: raw.status ?? '',
  description: raw.desc || raw.description || '',
  time: formatDateTime(raw.time),
  location: '',
  isCurrent: index === 0,
})

const timeOf = ({ time }: RawTrack) => new Date(time ?? 0).getTime() || 0

export function toLogistics(orderId: string, { logistics, order }: LogisticsAnswer): OrderLogistics {
  const { company = '', logisticsNo = '', status, trackingData } = logistics ?? {}
  const tracks: RawTrack[] = Array.isArray(trackingData) ? trackingData : []
  return {
    orderId,
    orderNo: formatShortOrderNo(orderId),
    company: company ?? '',
    trackingNo: logisticsNo ?? '',
    status: (status || order?.status || '').toLowerCase(),
    receiver: toAddress(logistics ?? {}),
    tracks: [...tracks].sort((a, b) => timeOf(b) - timeOf(a)).map(toTrack),
  }
}

/** By the first character of the carrier's state; any other one is on its way. */
const trackStateStatus: Partial<Record<string, string>> = {
  0: 'in_transit',
  1: 'picked',
  3: 'signed',
  5: 'delivering',
}

/** Without news from the carrier all stays as the order remembers it. */
export function followCarrier(stored: OrderLogistics, answer: TrackingAnswer | null): OrderLogistics {
  const { state, tracks } = answer ?? {}
  if (!tracks?.length) return stored
  return {
    ...stored,
    status: state ? (trackStateStatus[String(state)[0]] ?? 'in_transit') : stored.status,
    tracks: tracks.map(({ status = '', time, location = '' }, index) => ({
      ...toTrack({ time, desc: status }, index),
      location,
    })),
  }
}

const noNews = { label: '暂无物流信息', tone: undefined }

/** Also the order's own states, which stand in while the parcel has none. */
const logisticsStatusStyles: Readonly<Record<string, { label: string; tone?: string }>> = {
  pending: { label: '待揽收' },
  picked: { label: '已揽收', tone: 'info' },
  in_transit: { label: '运输中', tone: 'info' },
  delivering: { label: '派送中', tone: 'warning' },
  delivered: { label: '已送达', tone: 'success' },
  signed: { label: '已签收', tone: 'success' },
  paid: { label: '待发货', tone: 'warning' },
  shipped: { label: '运输中', tone: 'info' },
  completed: { label: '已签收', tone: 'success' },
  cancelled: { label: '订单已取消' },
  refunded: { label: '已退款' },
}

export const describeLogisticsStatus = (status: string) => logisticsStatusStyles[status] ?? noNews
