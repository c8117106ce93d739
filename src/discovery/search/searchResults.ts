import { path } from '@/core/server/path'
import { toNumber } from '@/core/server/sent'

interface SearchItem {
  id: string
  /** The web path of its page. */
  href: string
}

export interface SearchContentItem extends SearchItem {
  kind: 'article' | 'video' | 'poem' | 'classic'
  title: string
  summary: string
  cover?: string
  author?: string
  viewCount: number
  likeCount?: number
}

export interface SearchCourseItem extends SearchItem {
  title: string
  cover?: string
  intro?: string
  price: number
  studentCount: number
}

export interface SearchProductItem extends SearchItem {
  title: string
  cover?: string
  price: number
  salesCount: number
}

export interface SearchCircleItem extends SearchItem {
  name: string
  cover?: string
  description?: string
  memberCount: number
}

export interface SearchClassicItem extends SearchItem {
  title: string
  author?: string
  cover?: string
  category?: string
  dynasty?: string
}

export interface SearchUserItem extends SearchItem {
  name: string
  avatar?: string
}

export interface SearchResults {
  contents: SearchContentItem[]
  courses: SearchCourseItem[]
  products: SearchProductItem[]
  circles: SearchCircleItem[]
  classics: SearchClassicItem[]
  users: SearchUserItem[]
}

export type SearchTab = 'all' | 'content' | 'course' | 'product' | 'circle' | 'classic' | 'user'

type Given = Record<string, unknown>
export type SearchAnswer = Partial<Record<keyof SearchResults | 'articles' | 'videos', Given[] | null>>

const toOptionalString = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

function mapSearchContentType(type: unknown): SearchContentItem['kind'] {
  const kind = String(type).toLowerCase()
  return kind === 'poem' || kind === 'classic' ? kind : 'article'
}

const locate = ({ id }: Given, place: string): SearchItem => ({
  id: String(id),
  href: place + path`/${String(id)}`,
})

const readTitled = (given: Given, place: string) => ({
  ...locate(given, place),
  title: toOptionalString(given.title) ?? '',
  cover: toOptionalString(given.cover),
})

const readContent = (given: Given, place: string, kind: SearchContentItem['kind']): SearchContentItem => ({
  ...readTitled(given, place),
  kind,
  summary: toOptionalString(given.excerpt) ?? '',
  viewCount: toNumber(given.viewCount),
})

export function readSearchResults(answer?: SearchAnswer | null): SearchResults {
  const list = (name: keyof SearchAnswer) => answer?.[name] ?? []
  return {
    contents: [
      ...list('articles').map((given) => readContent(given, '/articles', 'article')),
      ...list('videos').map((given) => ({
        ...readContent(given, '/video', 'video'),
        summary: '',
        cover: toOptionalString(given.coverUrl),
      })),
      ...list('contents').map((given) => ({
        ...readContent(given, '/contents', mapSearchContentType(given.type)),
        author: toOptionalString(given.author) ?? toOptionalString(given.dynasty),
        likeCount: toNumber(given.likeCount),
      })),
    ],
    courses: list('courses').map((given) => ({
      ...readTitled(given, '/courses'),
      intro: toOptionalString(given.intro),
      price: toNumber(given.price),
      studentCount: toNumber(given.studentCount),
    })),
    products: list('products').map((given) => ({
      ...readTitled(given, '/mall/product'),
      cover: Array.isArray(given.images) ? given.images[0] : undefined,
      price: toNumber(given.price),
      salesCount: toNumber(given.salesCount),
    })),
    circles: list('circles').map((given) => ({
      ...locate(given, '/circles'),
      name: toOptionalString(given.name) ?? '',
      cover: toOptionalString(given.cover),
      description: toOptionalString(given.intro),
      memberCount: toNumber(given.memberCount),
    })),
    classics: list('classics').map((given) => ({
      ...readTitled(given, '/classics'),
      author: toOptionalString(given.author),
      category: toOptionalString(given.category),
      dynasty: toOptionalString(given.dynasty),
    })),
    users: list('users').map((given) => ({
      ...locate(given, '/user'),
      name: toOptionalString(given.nickname) ?? '用户',
      avatar: toOptionalString(given.avatar),
    })),
  }
}
