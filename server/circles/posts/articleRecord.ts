import { daysAgo } from '@server/base/records'
import type { ArticleLayout, Scope } from '@/circles/posts/article'

/** An article, or the draft that will become one under the same id. */
export interface Article {
  id: string
  circleId: string
  authorId: string
  title: string
  excerpt: string
  /** HTML. */
  content: string
  /** Of an article that was there from the start: `content` only begins it, and it goes on in `texts`. */
  rest?: { minutes: number; pictures: string[] }
  cover: string
  layout: ArticleLayout
  visibility: Scope
  tags: string[]
  isPushHome: boolean
  recommends: { recommendType: string; targetId: string }[]
  isPublished: boolean
  /** By the platform. Its circle reads it without that. */
  isApproved: boolean
  /** From before this server has begun. */
  oldViews: number
  createdAt: string
  updatedAt: string
}

/** A draft, unless `given` says otherwise. */
export const makeArticle = (given: Partial<Article> & Pick<Article, 'circleId' | 'authorId'>): Article => ({
  id: crypto.randomUUID(),
  title: '',
  excerpt: '',
  content: '',
  cover: '',
  layout: 'AUTO',
  visibility: 'CIRCLE_ONLY',
  tags: [],
  isPushHome: false,
  recommends: [],
  isPublished: false,
  isApproved: false,
  oldViews: 0,
  createdAt: daysAgo(0),
  updatedAt: daysAgo(0),
  ...given,
})
