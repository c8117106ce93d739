import { type Sent, toId, toList, toNumber } from '@/core/server/sent'
import {
  type LiveOrientation,
  type LiveQuality,
  type LiveRoom,
  type LiveVisibility,
  toOrientation,
  toQuality,
  toRoomHead,
} from './liveRoom'
import type { RoomProductItem } from './readRoom'

/** What a host sends to make or change a room. */
export interface RoomDraft {
  title: string
  description?: string
  cover?: string
  /** These two only for a new room. */
  circleId?: string
  visibility?: LiveVisibility
  chargeType: 'FREE' | 'PAID'
  chargePrice?: number | null
  quality: LiveQuality
  orientation: LiveOrientation
  /** Null takes an announced time back. */
  startTime?: string | null
  productIds?: string[]
}

export interface LiveRoomProducts {
  roomTitle: string
  products: RoomProductItem[]
}

export const toRoomForm = (room: LiveRoom, askedId: string, products: RoomProductItem[]) => ({
  ...toRoomHead(room, askedId),
  description: room.description ?? '',
  status: room.status ?? '',
  hostId: room.hostUserId ?? '',
  visibility: room.visibility === 'PLATFORM' ? ('PLATFORM' as const) : ('CIRCLE_ONLY' as const),
  circleId: room.circleId ?? '',
  circleName: room.circle?.name ?? '',
  orientation: toOrientation(room.orientation),
  quality: toQuality(room.quality),
  chargeType: room.chargeType === 'PAID' ? ('PAID' as const) : ('FREE' as const),
  chargePrice: toNumber(room.chargePrice),
  startTime: room.startTime ?? '',
  products,
})
export type LiveRoomForm = ReturnType<typeof toRoomForm>

export interface QualityPackage {
  id: string
  name: string
  quality: 'hd' | 'uhd'
  minutes: number
  priceCoin: number
  priceYuan: number
}

export const toQualityPackage = (sent: Sent<QualityPackage>): QualityPackage => ({
  id: toId(sent.id),
  name: sent.name ?? '',
  quality: sent.quality === 'uhd' ? 'uhd' : 'hd',
  minutes: toNumber(sent.minutes),
  priceCoin: toNumber(sent.priceCoin),
  priceYuan: toNumber(sent.priceYuan),
})

export interface LiveQuota {
  hdMinutes: number
  uhdMinutes: number
}

export const toQuota = (sent: Sent<LiveQuota> | null): LiveQuota => ({
  hdMinutes: toNumber(sent?.hdMinutes),
  uhdMinutes: toNumber(sent?.uhdMinutes),
})

/** Its key lets anybody broadcast in the host's name: it goes into no log and no analytics event. */
export interface LiveStreamConfig {
  roomId: string
  roomTitle: string
  streamUrl: string
  streamKey: string
  playUrl: string
  recommendedSettings: { resolution: string; bitrate: string; fps: string; encoder: string }
}

export function toStreamConfig(sent: Sent<LiveStreamConfig> | null): LiveStreamConfig {
  const settings: Sent<LiveStreamConfig['recommendedSettings']> = sent?.recommendedSettings ?? {}
  return {
    roomId: toId(sent?.roomId),
    roomTitle: sent?.roomTitle || '我的直播间',
    streamUrl: sent?.streamUrl ?? '',
    streamKey: sent?.streamKey ?? '',
    playUrl: sent?.playUrl ?? '',
    recommendedSettings: {
      resolution: settings.resolution ?? '',
      bitrate: settings.bitrate ?? '',
      fps: String(settings.fps ?? ''),
      encoder: settings.encoder ?? '',
    },
  }
}

/** One row of the comments that a host sees. */
export interface DanmakuEntry {
  id: string
  userId: string
  /** The name to show. */
  user: string
  content: string
  time: string
  level: number
  /** Of the notice of a gift. */
  isVip: boolean
}

export interface ConsoleProduct extends Omit<RoomProductItem, 'cover'> {
  cover?: string
  /** The host is presenting it now. */
  isLive: boolean
  isHot: boolean
}

export const blankConsoleStats = {
  onlineCount: 0,
  totalViews: 0,
  newFollowers: 0,
  newFollowersAvailable: false,
  totalGift: 0,
  totalSales: 0,
  peakOnline: 0,
  avgWatchTime: '--',
  interactionRate: '0%',
}

export interface LiveConsoleData {
  title: string
  quality: LiveQuality
  imGroupId: string
  liveDurationSeconds: number
  stats: typeof blankConsoleStats
  danmaku: DanmakuEntry[]
  requests: unknown[]
  products: ConsoleProduct[]
  script: unknown[]
}

export const toConsoleData = (sent: Sent<LiveConsoleData>): LiveConsoleData => ({
  title: sent.title ?? '',
  quality: toQuality(sent.quality),
  imGroupId: sent.imGroupId ?? '',
  liveDurationSeconds: toNumber(sent.liveDurationSeconds),
  stats: { ...blankConsoleStats, ...sent.stats },
  danmaku: toList(sent.danmaku),
  requests: toList(sent.requests),
  products: toList(sent.products),
  script: toList(sent.script),
})

export interface MutedUser {
  id: string
  userId: string
  nickname: string
  avatar: string
  isPermanent: boolean
  expiresAt?: string | null
}

/** Fields that the app does not know are sent back as they came. */
export interface ModerationSettings {
  /** 0 or none: off. */
  slowModeSeconds?: number
  followersOnly?: boolean
}
