import { type Sent, toId, toList, toNumber } from '@/core/server/sent'
import { type LiveRoom, mapLiveStatus, toHost, toLiveType, toOrientation, toRoomHead } from './liveRoom'
import { type RoomProductItem, type SentProduct, toRoomProduct } from './readRoom'

export interface LiveGift {
  id: string
  name: string
  icon: string
  /** Coins. */
  price: number
  /** "BASIC", "MID", "HIGH" or "TOP". */
  level: string
}

export type SentGift = Sent<Omit<LiveGift, 'price'> & { priceCoin: number | string }>

export const normalizeLiveGift = (sent: SentGift): LiveGift => ({
  id: toId(sent.id),
  name: sent.name ?? '',
  icon: sent.icon ?? '',
  price: toNumber(sent.priceCoin),
  level: sent.level?.toUpperCase() || 'BASIC',
})

export interface GiftCatalog {
  gifts: LiveGift[]
  balance: number
}

export interface WatchProduct extends RoomProductItem {
  originalPrice: number
  isExplaining: boolean
  /** Only the page of the goods lets people choose among them. */
  hasChoices: boolean
}

/** What the host is presenting comes first. */
export const toWatchProducts = (room: LiveRoom, products: SentProduct[]): WatchProduct[] =>
  products
    .map((sent) => ({
      ...toRoomProduct(sent),
      originalPrice: toNumber(sent.originalPrice ?? sent.price),
      isExplaining: sent.id === room.featuredProductId,
      hasChoices: toList(sent.skus).length > 0,
    }))
    .sort((one, other) => Number(other.isExplaining) - Number(one.isExplaining))

const toShownRoom = (room: LiveRoom, askedId: string) => ({
  ...toRoomHead(room, askedId),
  ...toHost(room),
  hostId: room.user?.id ?? room.hostUserId ?? '',
  imGroupId: room.imGroupId ?? '',
  onlineAvatars: [] as string[],
  likeCount: toNumber(room.likeCount),
})

/** Who may do what is not the room's to say: the page fills that in from the `WatchContext`. */
export const toWatchedRoom = (room: LiveRoom, askedId: string) => ({
  ...toShownRoom(room, askedId),
  type: toLiveType(toList(room.products).length),
  followers: room.user?._count?.followers ?? null,
  viewerCount: toNumber(mapLiveStatus(room.status) === 'live' ? room.onlineCount : room.viewCount),
  isFollowing: false,
  allowComment: false,
  allowLike: false,
  allowGift: false,
  canComment: false,
  canLike: false,
  canGift: false,
  circleId: room.circleId ?? '',
  circleName: room.circle?.name ?? '',
  orientation: toOrientation(room.orientation?.toLowerCase()),
  visibility: room.visibility?.toUpperCase() || 'CIRCLE_ONLY',
  status: room.status ?? '',
  startTime: room.startTime ?? '',
  chargeType: room.chargeType?.toUpperCase() || 'FREE',
  chargePrice: toNumber(room.chargePrice),
  quality: room.quality ?? '',
  replayUrl: room.replayUrl ?? '',
  replayChapters: toList(room.replayChapters)
    .map(({ t, title }) => ({ t: Math.max(0, Math.floor(toNumber(t))), title: title?.trim() ?? '' }))
    .filter(({ title }) => title),
})
export type WatchedRoom = ReturnType<typeof toWatchedRoom>

export interface WatchRoom {
  room: WatchedRoom
  comments: WatchComment[]
  products: WatchProduct[]
}

export interface WatchContext {
  room: { id: string; status: string; visibility: string; allowGift: boolean }
  viewer: { authenticated: boolean; isHost: boolean; canComment: boolean; canLike: boolean; canGift: boolean }
  interaction: { allowComment: boolean; allowLike: boolean; allowGift: boolean }
  online: { count: number; avatars: string[] }
}

export type SentWatchContext = Sent<{ [Part in keyof WatchContext]: Sent<WatchContext[Part]> }>

/** Only a plain `true` allows anything. */
export const toWatchContext = ({ room, viewer, interaction, online }: SentWatchContext): WatchContext => ({
  room: {
    id: toId(room?.id),
    status: room?.status ?? '',
    visibility: room?.visibility ?? '',
    allowGift: room?.allowGift === true,
  },
  viewer: {
    authenticated: viewer?.authenticated === true,
    isHost: viewer?.isHost === true,
    canComment: viewer?.canComment === true,
    canLike: viewer?.canLike === true,
    canGift: viewer?.canGift === true,
  },
  interaction: {
    allowComment: interaction?.allowComment === true,
    allowLike: interaction?.allowLike === true,
    allowGift: interaction?.allowGift === true && room?.allowGift === true,
  },
  online: { count: Math.max(0, toNumber(online?.count)), avatars: [] },
})

export interface WatchComment {
  id: string
  userName: string
  content: string
  type: 'text'
  isHost: boolean
}

export type SentComment = Sent<{
  id: string
  content: string
  userId: string
  user: Sent<{ id: string; nickname: string }>
}>

export const toWatchComment = ({ id, content, user, userId }: SentComment, hostId: string): WatchComment => ({
  id: toId(id).trim(),
  userName: user?.nickname?.trim() || '观众',
  content: content?.trim() ?? '',
  type: 'text',
  isHost: hostId !== '' && toId(user?.id ?? userId) === hostId,
})

export interface WatchProgress {
  positionSeconds: number
}

export const toVerticalRoom = (room: LiveRoom, askedId: string) => ({
  room: {
    ...toShownRoom(room, askedId),
    hostLevel: 0,
    followers: toNumber(room.user?._count?.followers),
    viewerCount: toNumber(room.onlineCount),
  },
  comments: [],
  products: [],
})
/** @public */
export type VerticalRoomView = ReturnType<typeof toVerticalRoom>

export type SentSlide = Sent<{ id: string; title: string; url: string }>

export const toHorizontalRoom = (room: LiveRoom, askedId: string, slides: SentSlide[]) => ({
  room: {
    ...toShownRoom(room, askedId),
    hostTitle: '',
    hostBio: room.user?.bio ?? '',
    followers: toNumber(room.user?._count?.followers),
    viewers: toNumber(room.viewCount),
    likes: toNumber(room.likeCount),
    duration: '',
    category: '',
  },
  slides: slides.map(({ id, title, url }, index) => ({
    id: toId(id ?? index),
    pageNum: index + 1,
    title: title ?? '',
    thumbnail: url ?? '',
  })),
  questions: [],
  messages: [],
  files: [],
})
/** @public */
export type HorizontalRoomView = ReturnType<typeof toHorizontalRoom>
