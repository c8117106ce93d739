import { daysAgo } from '@server/base/records'
import type { PostAttachment } from '@/circles/posts/post'

/** What somebody has written in a circle. */
export interface Post {
  id: string
  circleId: string
  authorId: string
  title: string
  content: string
  images: string[]
  attachments: PostAttachment[]
  isTop: boolean
  isEssence: boolean
  /** Shown to everybody, although its circle is closed: a taste of it. */
  isSample: boolean
  /** From before this server has begun. */
  oldLikes: number
  createdAt: string
}

export const makePost = (given: Partial<Post> & Pick<Post, 'circleId' | 'authorId' | 'content'>): Post => ({
  id: crypto.randomUUID(),
  title: '',
  images: [],
  attachments: [],
  isTop: false,
  isEssence: false,
  isSample: false,
  oldLikes: 0,
  createdAt: daysAgo(0),
  ...given,
})
