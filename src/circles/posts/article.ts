import { formatPartnerDate, toAmount } from '@/core/format'
import { listIn } from '@/core/server/listIn'

const articleLayouts = ['AUTO', 'FEATURE', 'SINGLE', 'GALLERY', 'COLUMN'] as const
export type ArticleLayout = (typeof articleLayouts)[number]
/** What "AUTO" comes to. */
export type DrawnLayout = Exclude<ArticleLayout, 'AUTO'>

/** Who may see what is published. */
export type Scope = 'CIRCLE_ONLY' | 'PLATFORM'

export const articleRecommendTypes = ['CIRCLE', 'COURSE', 'PRODUCT', 'PAIPAN', 'BOT'] as const

/** Something that the author has attached to the article. */
export interface ArticleRecommend {
  id: string
  recommendType: (typeof articleRecommendTypes)[number]
  targetId: string
  title?: string
  cover?: string
}

/** A product that a writer can link. */
export interface LibraryProduct {
  id: string
  name: string
  cover: string
  price: number
}

/** Its prices are 0 until the shop has told them. */
export interface ArticleProduct extends LibraryProduct {
  originalPrice: number
}

export interface RelatedArticle {
  id: string
  title: string
  cover: string
  likes: number
}

export interface SourceCircle {
  id: string
  name: string
  cover: string
  members: number
}

export interface ArticleDetail {
  id: string
  title: string
  cover: string
  excerpt: string
  layout: ArticleLayout
  visibility: Scope
  tags: string[]
  author: { id: string; name: string; avatar: string }
  circleId: string
  /** "2026-03-05" */
  publishedAt: string
  views: number
  likes: number
  collects: number
  comments: number
  /** As its author has sent it: only `RichText` may draw it. */
  content: string
  recommends: ArticleRecommend[]
  products: ArticleProduct[]
  sourceCircle?: SourceCircle
  related: RelatedArticle[]
}

/** What is sent of an article or a draft. */
export interface ArticleWriteBody {
  title: string
  content: string
  cover?: string
  excerpt: string
  layout?: ArticleLayout
  visibility: Scope
  tags: string[]
  isPushHome?: boolean
}

export type ServerArticle = Partial<{
  id: string | number
  title: string
  cover: string | null
  images: string[]
  excerpt: string | null
  content: string
  layout: string
  visibility: string
  tags: string[]
  userId: string | number
  user: Partial<{ id: string | number; nickname: string; avatar: string }> | null
  circleId: string | number
  circle: Partial<{ id: string | number; name: string; cover: string; memberCount: number }> | null
  createdAt: string
  updatedAt: string
  viewCount: number
  likeCount: number
  likes: number
  collectCount: number
  commentCount: number
  recommends: unknown
  related: unknown
}>

export const readLayout = (layout: unknown): ArticleLayout =>
  articleLayouts.find((known) => known === layout) ?? 'AUTO'

export const readScope = (scope: unknown): Scope => (scope === 'PLATFORM' ? scope : 'CIRCLE_ONLY')

const readRecommends = (list: unknown): ArticleRecommend[] =>
  listIn<ArticleRecommend>(list).flatMap(({ id, recommendType, targetId, title, cover }) =>
    recommendType && articleRecommendTypes.includes(recommendType)
      ? {
          id: String(id ?? ''),
          recommendType,
          targetId: String(targetId ?? ''),
          title: title || undefined,
          cover: cover || undefined,
        }
      : [],
  )

export function toArticleDetail(raw: ServerArticle): ArticleDetail {
  const { user, circle } = raw
  const recommends = readRecommends(raw.recommends)
  return {
    id: String(raw.id ?? ''),
    title: raw.title ?? '',
    cover: raw.cover ?? '',
    excerpt: raw.excerpt ?? '',
    layout: readLayout(raw.layout),
    visibility: readScope(raw.visibility),
    tags: Array.isArray(raw.tags) ? raw.tags : [],
    author: {
      id: String(user?.id ?? raw.userId ?? ''),
      name: user?.nickname ?? '佚名',
      avatar: user?.avatar ?? '',
    },
    circleId: String(raw.circleId ?? circle?.id ?? ''),
    publishedAt: formatPartnerDate(raw.createdAt),
    views: toAmount(raw.viewCount),
    likes: toAmount(raw.likeCount),
    collects: toAmount(raw.collectCount),
    comments: toAmount(raw.commentCount),
    content: raw.content ?? '',
    recommends,
    products: recommends
      .filter(({ recommendType, targetId }) => recommendType === 'PRODUCT' && targetId)
      .map(({ targetId, title = '相关商品', cover = '' }) => ({
        id: targetId,
        name: title,
        cover,
        price: 0,
        originalPrice: 0,
      })),
    sourceCircle: circle
      ? {
          id: String(circle.id ?? ''),
          name: circle.name ?? '',
          cover: circle.cover ?? '',
          members: toAmount(circle.memberCount),
        }
      : undefined,
    related: listIn<ServerArticle>(raw.related).map(({ id, title, cover, likeCount, likes }) => ({
      id: String(id ?? ''),
      title: title ?? '',
      cover: cover ?? '',
      likes: toAmount(likeCount ?? likes),
    })),
  }
}

export function resolveArticleLayout({
  layout,
  content,
  tags,
}: Pick<ArticleDetail, 'layout' | 'content' | 'tags'>): DrawnLayout {
  if (layout !== 'AUTO') return layout
  if ((content.match(/<img\b/gi) ?? []).length >= 3) return 'GALLERY'
  return tags.includes('专栏') ? 'COLUMN' : 'SINGLE'
}

const charactersPerMinute = 420

export const readingMinutes = (content: string): number =>
  Math.max(3, Math.ceil(content.replace(/<[^>]*>/g, '').length / charactersPerMinute))
