import { formatDate } from '@/core/format'
import { seededAvatarUrl } from '@/ui/seededAvatar'
import { readTarget, readTypeAmong, type Targeted } from './targets'
import { commonKinds, pickKinds } from './thingKinds'

export const likeTargetStyles = pickKinds(...commonKinds, 'question', 'answer', 'comment')

export type LikeTargetType = keyof typeof likeTargetStyles

export const likeFilterTabs: { label: string; value: LikeTargetType | 'all' }[] = [
  { label: '全部', value: 'all' },
  { label: '文章', value: 'article' },
  { label: '课程', value: 'course' },
  { label: '视频', value: 'video' },
  { label: '帖子', value: 'circle_post' },
  { label: '问答', value: 'question' },
  { label: '商品', value: 'product' },
]

export type ServerLike = Targeted & { id?: string; createdAt?: string }

export interface LikedItem {
  id: string
  createdAt: string
  target: {
    id: string
    type: LikeTargetType
    title: string
    cover?: string
    author?: { nickname: string; avatar: string }
  }
}

export function normalizeLikedItem(like: ServerLike): LikedItem {
  const target = readTarget(like, readTypeAmong(likeTargetStyles))
  const given = like.target?.author
  const author = given
    ? { nickname: given.nickname ?? '', avatar: given.avatar || seededAvatarUrl(target.id) }
    : undefined
  return {
    id: like.id ?? '',
    createdAt: formatDate(like.createdAt),
    target: { ...target, cover: like.target?.cover || undefined, author },
  }
}
