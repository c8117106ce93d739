import { type Sent, type SentNumber, type SentPerson, toId, toNumber } from '@/core/server/sent'
import { mapLiveStatus } from '@/live/service/liveRoom'

export type SentShelfItem = Sent<{
  id: string
  title: string
  cover: string
  images: string[]
  user: SentPerson
  price: SentNumber
  effectivePrice: SentNumber
  status: string
  createdAt: string
  viewCount: SentNumber
  likeCount: SentNumber
  isPushHome: boolean
}>

interface ShelfItem {
  id: string
  title: string
  cover: string
}

export interface CircleProductItem extends ShelfItem {
  price: number
}

export interface CircleCourseItem extends ShelfItem {
  price: number
  teacher: string
}

export interface CircleArticleItem extends ShelfItem {
  author: string
  publishedAt: string
  views: number
  likes: number
  isFeatured: boolean
}

export interface CircleLiveItem extends ShelfItem {
  hostName: string
  status: 'live' | 'upcoming' | 'replay'
  viewCount: number
}

/** What a circle knows and shows to everybody. */
export interface KnowledgeShowcase {
  nodes: { id: string; name: string; summary: string }[]
  links: { source: string; target: string }[]
}

const toShelfItem = (raw: SentShelfItem): ShelfItem => ({
  id: toId(raw.id),
  title: raw.title ?? '',
  cover: raw.cover ?? '',
})

export const toProductItem = (raw: SentShelfItem): CircleProductItem => ({
  ...toShelfItem(raw),
  cover: (Array.isArray(raw.images) ? raw.images[0] : raw.cover) ?? '',
  price: toNumber(raw.effectivePrice ?? raw.price),
})

export const toCourseItem = (raw: SentShelfItem): CircleCourseItem => ({
  ...toShelfItem(raw),
  price: toNumber(raw.price),
  teacher: raw.user?.nickname ?? '',
})

export const toArticleItem = (raw: SentShelfItem): CircleArticleItem => ({
  ...toShelfItem(raw),
  author: raw.user?.nickname ?? '',
  publishedAt: raw.createdAt ?? '',
  views: toNumber(raw.viewCount),
  likes: toNumber(raw.likeCount),
  isFeatured: Boolean(raw.isPushHome),
})

export const toLiveItem = (raw: SentShelfItem): CircleLiveItem => ({
  ...toShelfItem(raw),
  hostName: raw.user?.nickname ?? '',
  status: mapLiveStatus(raw.status),
  viewCount: toNumber(raw.viewCount),
})
