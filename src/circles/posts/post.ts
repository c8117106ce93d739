import { formatCircleTime, toAmount } from '@/core/format'
import { listIn } from '@/core/server/listIn'

export interface PostAttachment {
  name: string
  /** In bytes; 0 when it is not known. */
  size: number
  url: string
}

export interface CirclePostDetail {
  id: string
  circleId: string
  circleName: string
  title: string
  /** In the small markup of `parsePostBody`. */
  content: string
  images: string[]
  attachments: PostAttachment[]
  author: { id: string; name: string; avatar: string; title?: string }
  /** Such as "3小时前". */
  createdAt: string
  likes: number
  collects: number
  comments: number
  isPinned: boolean
  isEssence: boolean
}

export type ServerPost = Partial<{
  id: string | number
  circleId: string | number
  circle: Partial<{ id: string | number; name: string }> | null
  title: string
  content: string
  images: unknown
  attachments: unknown
  userId: string | number
  user: Partial<{ id: string | number; nickname: string; avatar: string; title: string }> | null
  createdAt: string
  likeCount: number
  likes: number
  collectCount: number
  isTop: boolean
  isEssence: boolean
}>

export const toPostDetail = ({ user, circle, ...raw }: ServerPost, comments: number): CirclePostDetail => ({
  id: String(raw.id ?? ''),
  circleId: String(raw.circleId ?? circle?.id ?? ''),
  circleName: circle?.name ?? '',
  title: raw.title ?? '',
  content: raw.content ?? '',
  images: Array.isArray(raw.images) ? raw.images.filter(Boolean) : [],
  attachments: listIn<PostAttachment>(raw.attachments).flatMap(({ name, size, url }) =>
    typeof url === 'string' && /^https?:\/\//i.test(url)
      ? { name: String(name || '文件'), size: toAmount(size), url }
      : [],
  ),
  author: {
    id: String(user?.id ?? raw.userId ?? ''),
    name: user?.nickname ?? '匿名',
    avatar: user?.avatar ?? '',
    title: user?.title,
  },
  createdAt: formatCircleTime(raw.createdAt),
  likes: toAmount(raw.likeCount ?? raw.likes),
  collects: toAmount(raw.collectCount),
  comments,
  isPinned: raw.isTop ?? false,
  isEssence: raw.isEssence ?? false,
})

export function formatFileSize(bytes: number): string {
  if (!bytes) return ''
  if (bytes < 1024) return `${bytes}B`
  return bytes < 1024 ** 2 ? `${(bytes / 1024).toFixed(1)}KB` : `${(bytes / 1024 ** 2).toFixed(1)}MB`
}
