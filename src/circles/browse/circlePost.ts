import { formatCircleTime } from '@/core/format'
import { type Sent, type SentPerson, toId, toList } from '@/core/server/sent'

export type SentPost = Sent<{
  id: string
  title: string
  content: string
  images: string[]
  userId: string
  user: SentPerson
  circle: Sent<{ id: string; name: string }>
  createdAt: string
  likeCount: number
  likes: number
  commentCount: number
  comments: number
  isLiked: boolean
  isTop: boolean
  isPinned: boolean
  isEssence: boolean
}>

/** A post in a circle's feed. */
export interface CirclePost {
  id: string
  content: string
  images: string[]
  /** `title` is their honour in the circle. */
  author: { id: string; name: string; avatar: string; title?: string }
  /** To show, such as "3小时前". */
  createdAt: string
  /** To sort by. */
  createdAtRaw: string
  likes: number
  comments: number
  isLiked: boolean
  isPinned: boolean
  isEssence: boolean
}

export const normalizeCirclePost = ({ user, ...raw }: SentPost): CirclePost => ({
  id: toId(raw.id || ''),
  content: (raw.content ?? raw.title ?? '').trim(),
  images: toList(raw.images),
  author: {
    id: toId(user?.id ?? raw.userId),
    name: user?.nickname ?? '匿名',
    avatar: user?.avatar ?? '',
    title: user?.title ?? undefined,
  },
  createdAt: formatCircleTime(raw.createdAt),
  createdAtRaw: raw.createdAt ?? '',
  likes: raw.likeCount ?? raw.likes ?? 0,
  comments: raw.commentCount ?? raw.comments ?? 0,
  isLiked: raw.isLiked ?? false,
  isPinned: raw.isTop ?? raw.isPinned ?? false,
  isEssence: raw.isEssence ?? false,
})

/** A post in a list of what goes on in all circles. */
export interface PostSummary {
  id: string
  type: 'post'
  title: string
  circleId: string
  circleName: string
  author: string
  time: string
}

export const toPostSummary = (raw: SentPost): PostSummary => ({
  id: toId(raw.id || ''),
  type: 'post',
  title: raw.title || '',
  circleId: toId(raw.circle?.id || ''),
  circleName: raw.circle?.name || '',
  author: raw.user?.nickname || '',
  time: formatCircleTime(raw.createdAt, true),
})
