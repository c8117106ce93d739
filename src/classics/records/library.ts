import { listIn } from '@/core/server/listIn'
import { recordReader } from '@/core/server/recordReader'
import { type AudiobookSummary, type ListedBook, toAudiobook, toListedBook } from './book'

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

export const toBookList = recordReader<ClassicBookList>({ id: '', title: '', books: [{ title: '' }] })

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

export const toBookListDetail = (sent: object): ClassicBookListDetail => ({
  ...toListHead(sent),
  books: listIn(sent, 'books').map(toListedBook),
})
const toListHead = recordReader<ClassicBookListDetail>({ title: '' })

export type BookSort = 'hot' | 'new'

/** The list in this field of an answer, whose entries are passed on as they are. */
export const listOf = <T>(answer: unknown, ...field: string[]) => listIn<T>(answer, ...field) as T[]

const toStat = recordReader<ClassicsHome['libraryStats'][number]>({ label: '', value: '' })
const toCategory = recordReader<ClassicsHome['categories'][number]>({ id: '', name: '' })
const toShownList = recordReader<ClassicsHome['bookLists'][number]>({
  id: '',
  title: '',
  desc: '',
  count: 0,
  books: [{ id: '', title: '' }],
})
const toLastReading = recordReader({ id: '', title: '', progress: 0 })

export const toClassicsHome = (answer: Partial<ClassicsHome> | null): ClassicsHome => ({
  libraryStats: listIn(answer, 'libraryStats').map(toStat),
  categories: listIn(answer, 'categories').map(toCategory),
  todayFeature: answer?.todayFeature ?? null,
  lastReading: answer?.lastReading ? toLastReading(answer.lastReading) : null,
  weeklyMinutes: answer?.weeklyMinutes ?? 0,
  bookLists: listIn(answer, 'bookLists').map(toShownList),
  rankingData: listIn(answer, 'rankingData').map(toListedBook),
  audioBooks: listIn(answer, 'audioBooks').map(toAudiobook),
  featuredBooks: listIn(answer, 'featuredBooks').map(toListedBook),
})

export function toCategoryPage(
  answer: Partial<ClassicCategoryPage> | null,
  pageAsked: number,
): ClassicCategoryPage {
  const books = listIn(answer, 'books').map(toListedBook)
  const count = String(answer?.config?.count ?? '').replaceAll(',', '')
  return {
    config: answer?.config ?? null,
    books,
    total: [answer?.total, count ? Number(count) : undefined].find(Number.isFinite) ?? books.length,
    page: answer?.page ?? pageAsked,
    hasMore: answer?.hasMore === true,
  }
}

const toHotSearch = recordReader<ClassicsSearchResult['hotSearch'][number]>({ keyword: '' })

export const toSearchResult = (answer: unknown): ClassicsSearchResult => ({
  results: listIn(answer, 'results').map(toListedBook),
  suggestions: listOf(answer, 'suggestions'),
  hotSearch: listIn(answer, 'hotSearch').map(toHotSearch),
  history: listOf(answer, 'history'),
})
