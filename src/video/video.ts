import { type Amount, toAmount } from '@/core/format'
import { listIn } from '@/core/server/listIn'

export type Visibility = 'PLATFORM' | 'CIRCLE_ONLY'

export interface VideoProduct {
  id: string
  name: string
  price: number
  originalPrice: number
  image: string
  sales: number
  /** It comes in sizes or colours, which are chosen on its own page. */
  hasChoices: boolean
}

/** A flag is undefined when the server has not told it, which is not the same as false. */
export interface VideoItem {
  id: string
  title: string
  author: { id: string; name: string; avatar: string; isFollowed?: boolean }
  coverUrl: string
  videoUrl: string
  likes: number
  comments: number
  shares: number
  isLiked?: boolean
  isCollected?: boolean
  collectCount?: number
  products: VideoProduct[]
  circle?: { id: string; name: string }
  selfOnly?: boolean
}

/** A film in a list of cards. */
export interface VideoListItem {
  id: string
  title: string
  coverUrl?: string
  videoUrl?: string
  /** Seconds. */
  duration?: number
  plays?: number
  likes?: number
  author?: { id?: string; name?: string; avatar?: string; isFollowed?: unknown }
  isFollowed?: unknown
  isLiked?: unknown
  isCollected?: unknown
}

export interface VideoHit {
  id: string
  title: string
  cover?: string
  videoUrl?: string
  views?: number
  author?: string
  authorAvatar?: string
  /** As it is shown. */
  duration?: string
}

export interface VideoLibraryProduct {
  id: string
  name: string
  cover: string
  price: number
  commission: number
  stock: number
}

export interface SentProduct {
  id?: string | number
  productId?: string | number
  title?: string
  name?: string
  price?: Amount
  effectivePrice?: Amount
  originalPrice?: Amount
  commission?: Amount
  images?: string[]
  image?: string
  cover?: string
  salesCount?: number
  sales?: number
  stock?: number
  skus?: unknown[]
}

export interface SentVideo {
  id?: string
  title?: string
  description?: string
  duration?: number
  visibility?: string
  user?: { id?: string; nickname?: string; avatar?: string }
  coverUrl?: string
  videoUrl?: string
  likeCount?: number
  likes?: number
  commentCount?: number
  comments?: number
  shareCount?: number
  shares?: number
  isFollowed?: unknown
  isLiked?: unknown
  isCollected?: unknown
  collectCount?: unknown
  products?: unknown
  circle?: { id?: string; name?: string }
  selfOnly?: unknown
}

export const toOptionalBoolean = (value: unknown) => (typeof value === 'boolean' ? value : undefined)

export const toOptionalCount = (value: unknown) =>
  typeof value === 'number' && Number.isFinite(value) && value >= 0 ? value : undefined

/** The server escapes addresses as if they were markup. */
export const unescapeUrlEntities = (url?: string | null) =>
  (url ?? '')
    .replaceAll('&amp;', '&')
    .replaceAll('&#x2F;', '/')
    .replaceAll('&#x27;', "'")
    .replaceAll('&quot;', '"')

export const toVideoProduct = (sent: SentProduct): VideoProduct => ({
  id: String(sent.productId ?? sent.id ?? ''),
  name: sent.title || sent.name || '',
  price: toAmount(sent.effectivePrice ?? sent.price),
  originalPrice: toAmount(sent.originalPrice),
  image: sent.images?.[0] || sent.image || sent.cover || '',
  sales: sent.salesCount ?? sent.sales ?? 0,
  hasChoices: Boolean(sent.skus?.length),
})

export function toLibraryProduct(sent: SentProduct): VideoLibraryProduct {
  const { id, name, image: cover, price } = toVideoProduct(sent)
  return { id, name, cover, price, commission: toAmount(sent.commission), stock: sent.stock ?? 0 }
}

export const toVideoItem = ({ user, circle, ...sent }: SentVideo): VideoItem => ({
  id: sent.id ?? '',
  title: sent.title ?? '',
  author: {
    id: user?.id ?? '',
    name: user?.nickname ?? '',
    avatar: user?.avatar ?? '',
    isFollowed: toOptionalBoolean(sent.isFollowed),
  },
  coverUrl: unescapeUrlEntities(sent.coverUrl),
  videoUrl: unescapeUrlEntities(sent.videoUrl),
  likes: sent.likeCount ?? sent.likes ?? 0,
  comments: sent.commentCount ?? sent.comments ?? 0,
  shares: sent.shareCount ?? sent.shares ?? 0,
  isLiked: toOptionalBoolean(sent.isLiked),
  isCollected: toOptionalBoolean(sent.isCollected),
  collectCount: toOptionalCount(sent.collectCount),
  products: listIn<SentProduct>(sent.products).map(toVideoProduct),
  circle: circle?.id ? { id: circle.id, name: circle.name ?? '' } : undefined,
  selfOnly: sent.selfOnly === true,
})

export const toVideoItemFromListItem = ({ author, ...item }: VideoListItem): VideoItem =>
  toVideoItem({
    ...item,
    user: { ...author, nickname: author?.name },
    isFollowed: item.isFollowed ?? author?.isFollowed,
  })

/** Those of `videos` whose id and title neither `known` nor an earlier one of them has. */
export function dropRepeated<Video extends { id: string; title: string }>(
  videos: Video[],
  known: Video[] = [],
): Video[] {
  const [ids, titles] = [new Set(known.map(({ id }) => id)), new Set(known.map(({ title }) => title))]
  return videos.filter(({ id, title }) => {
    if ((id && ids.has(id)) || (title && titles.has(title))) return false
    ids.add(id)
    titles.add(title)
    return true
  })
}
