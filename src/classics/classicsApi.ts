import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import {
  deleteJson,
  getJson,
  getJsonPage,
  getJsonSilent,
  getRecord,
  postForResult,
  postJson,
  putJson,
  requestJson,
} from '@/core/server/requestClient'
import type {
  AiTranslation,
  ChapterSegment,
  ChapterText,
  ClassicAnswer,
  CompanionMessage,
  CompanionPrompts,
  CompanionReply,
  CompanionSession,
  PunctuationResult,
  SimplifiedSegment,
  WordLookupResult,
} from './records/aids'
import { toAudiobook, toClassicBook, toListedBook } from './records/book'
import {
  type BookSort,
  listOf,
  toBookList,
  toBookListDetail,
  toCategoryPage,
  toClassicsHome,
  toSearchResult,
} from './records/library'
import {
  type ReadingProgress,
  type ServerFavorite,
  type ServerPin,
  toBookmark,
  toBookshelf,
  toCollectionEntry,
  toReadingNote,
} from './records/shelf'

const askModel = <T extends object>(address: string, body?: object) =>
  postForResult<T>(address, body, undefined, 90_000)

/** Only the first hundred are read. */
async function listPins(address: string, bookId?: string): Promise<ServerPin[]> {
  const query = bookId ? path`?bookId=${bookId}&pageSize=100` : '?pageSize=100'
  return (await getJsonPage<ServerPin>(address + query)).items
}

/** "/classics/…" is the library, "/classic/…" is reading. */
export const classicsApi = {
  home: async () => toClassicsHome(await getJson('/classics/home')),
  category: async (id: string, sort: BookSort = 'hot', page = 1) =>
    toCategoryPage(await getJson(path`/classics/category/${id}?sort=${sort}&page=${page}&pageSize=30`), page),
  async detail(id: string) {
    const answer = await getJson<{ book?: object } | null>(path`/classics/${id}`)
    return {
      book: answer?.book ? toClassicBook(answer.book) : null,
      discussions: listOf(answer, 'discussions'),
      aiFeatures: listOf(answer, 'aiFeatures'),
    }
  },
  async ranking(sort: BookSort = 'hot') {
    const answer = await getJson(path`/classics/ranking?sort=${sort}`)
    return { books: listIn(answer, 'books').map(toListedBook), tabs: listOf(answer, 'tabs') }
  },
  search: async (query: string) => toSearchResult(await getJson(path`/classics/search?q=${query}`)),
  lists: async () => listIn(await getJson('/classics/lists')).map(toBookList),
  collectionDetail: async (id: string) =>
    toBookListDetail(await getRecord(path`/classics/collections/${id}`)),
  audiobooks: async () => listIn(await getJson('/classics/audiobooks')).map(toAudiobook),
  audiobookPlayer: (id: string) => getJson(path`/classics/audiobooks/${id}`),

  collections: async () =>
    listOf<ServerFavorite>(await getJson('/classic/favorites'), 'items').map(toCollectionEntry),
  addFavorite: (bookId: string) => postJson(path`/classic/favorites/${bookId}`),
  removeFavorite: (bookId: string) => deleteJson(path`/classic/favorites/${bookId}`),
  favoriteStatus: (bookId: string) =>
    getJsonSilent<{ favorited: boolean } | null>(path`/classic/favorites/${bookId}/status`),

  chapter: (id: string) => getRecord<ChapterText>(path`/classic/chapters/${id}`),
  chapterSegments: (id: string) => getJson<ChapterSegment[]>(path`/classic/chapters/${id}/segments`),
  chapterSimplified: (id: string) =>
    getJson<{ segments?: SimplifiedSegment[] }>(path`/classic/chapters/${id}/simplified`),
  punctuateSegment: (id: string) => askModel<PunctuationResult>(path`/classic/segments/${id}/punctuate`),
  translate: (text: string, context: string) =>
    askModel<AiTranslation>('/classic/translate', { text, context }),
  lookupWord: (word: string) => postForResult<WordLookupResult>('/classic/dictionary/lookup', { word }),
  askAI: (question: string) => postForResult<ClassicAnswer>('/classic/ask', { question }),

  companionPrompts: (chapterId: string) =>
    getJson<CompanionPrompts>(path`/classic/companion/prompts?chapterId=${chapterId}`),
  /** `history` is the talk so far, the oldest first, without the new question. */
  companionChat: (chapterId: string, question: string, history: CompanionMessage[]) =>
    askModel<CompanionReply>('/classic/companion/chat', { chapterId, question, history }),
  companionSession: (chapterId: string) =>
    getJsonSilent<CompanionSession>(path`/classic/companion/session?chapterId=${chapterId}`),
  companionReset: (chapterId: string) => postJson('/classic/companion/reset', { chapterId }),

  getProgress: (bookId: string, quiet = false) =>
    (quiet ? getJsonSilent : getJson)<ReadingProgress | null>(path`/classic/progress/${bookId}`),
  saveProgress: (bookId: string, chapterId: string, progress: number, quiet = false) =>
    requestJson(path`/classic/progress/${bookId}`, {
      method: 'PUT',
      body: { chapterId, progress },
      authMode: quiet ? 'silent' : undefined,
    }),
  continueReading: (limit = 20) => getJson(path`/classic/continue-reading?limit=${limit}`),
  readingStats: () => getJson('/classic/reading-stats'),
  bookshelf: async () => toBookshelf(listOf(await getJson('/classic/continue-reading?limit=50'), 'items')),
  removeFromShelf: (bookId: string) => deleteJson(path`/classic/progress/${bookId}`),

  bookmarks: async (bookId?: string) => (await listPins('/classic/bookmarks', bookId)).map(toBookmark),
  addBookmark: (bookId: string, bookmark: { chapterId: string; position: number; note: string }) =>
    postJson<ServerPin>(path`/classic/bookmarks/${bookId}`, bookmark),
  removeBookmark: (id: string) => deleteJson(path`/classic/bookmarks/${id}`),
  notes: async (bookId?: string) => (await listPins('/classic/notes', bookId)).map(toReadingNote),
  addNote: (
    bookId: string,
    note: { chapterId: string; content: string; position: number; originalText: string },
  ) => postJson<ServerPin>(path`/classic/notes/${bookId}`, note),
  updateNote: (id: string, content: string) => putJson(path`/classic/notes/${id}`, { content }),
  removeNote: (id: string) => deleteJson(path`/classic/notes/${id}`),
}
