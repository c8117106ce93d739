import { listIn } from '@/core/server/listIn'
import type { AudiobookSummary, ListedBook } from './book'

export interface ClassicCategoryConfig {
  name: string
  desc?: string
  intro?: string
  icon?: string
  /** For people: it may have commas, or a unit. */
  count?: string | number
  from?: string
  to?: string
  /** The colour of all its books. */
  cover?: string
}

export interface ClassicCategoryPage {
  config: ClassicCategoryConfig | null
  books: ListedBook[]
  total: number
  page: number
  hasMore: boolean
}

export interface ClassicsHome {
  libraryStats: { label: string; value: string | number }[]
  categories: (ClassicCategoryConfig & { id: string })[]
  todayFeature: {
    id?: string
    title?: string
    author?: string
    tagline?: string
    quote?: string
    desc?: string
  } | null
  lastReading: { id: string; title: string; progress: number } | null
  weeklyMinutes: number
  bookLists: { id: string; title: string; desc: string; count: number; books?: ListedBook[] }[]
  rankingData: ListedBook[]
  audioBooks: AudiobookSummary[]
  featuredBooks: ListedBook[]
}

export interface ClassicsSearchResult {
  results: ListedBook[]
  suggestions: string[]
  hotSearch: { keyword: string; isHot?: boolean }[]
  history: string[]
}

export interface ClassicBookList {
  id: string
  title: string
  /** Who has put it together. */
  author?: string
  desc?: string
  bookCount?: number
  likes?: number
  tags?: string[]
  books?: { title: string }[]
}

export interface ClassicBookListDetail {
  title: string
  description?: string
  cover?: string
  curator?: string
  bookCount?: number
  viewCount?: number
  tags?: string[]
  books?: ListedBook[]
}

export type BookSort = 'hot' | 'new'

/** The list in this field of an answer, whose entries are passed on as they are. */
export const listOf = <T>(answer: unknown, ...field: string[]) => listIn<T>(answer, ...field) as T[]

export const toClassicsHome = (answer: Partial<ClassicsHome> | null): ClassicsHome => ({
  libraryStats: listOf(answer, 'libraryStats'),
  categories: listOf(answer, 'categories'),
  todayFeature: answer?.todayFeature ?? null,
  lastReading: answer?.lastReading ?? null,
  weeklyMinutes: answer?.weeklyMinutes ?? 0,
  bookLists: listOf(answer, 'bookLists'),
  rankingData: listOf(answer, 'rankingData'),
  audioBooks: listOf(answer, 'audioBooks'),
  featuredBooks: listOf(answer, 'featuredBooks'),
})

export function toCategoryPage(
  answer: Partial<ClassicCategoryPage> | null,
  pageAsked: number,
): ClassicCategoryPage {
  const books = listOf<ListedBook>(answer, 'books')
  const count = String(answer?.config?.count ?? '').replaceAll(',', '')
  return {
    config: answer?.config ?? null,
    books,
    total: [answer?.total, count ? Number(count) : undefined].find(Number.isFinite) ?? books.length,
    page: answer?.page ?? pageAsked,
    hasMore: answer?.hasMore === true,
  }
}

export const toSearchResult = (answer: unknown): ClassicsSearchResult => ({
  results: listOf(answer, 'results'),
  suggestions: listOf(answer, 'suggestions'),
  hotSearch: listOf(answer, 'hotSearch'),
  history: listOf(answer, 'history'),
})
