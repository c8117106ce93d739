import { path } from '@/core/server/path'

export const libraryLink = '/pkg-classics/home/index'
export const searchLink = '/pkg-classics/search/index'
export const shelfLink = '/pkg-classics/bookshelf/index'
export const favouritesLink = '/pkg-classics/collections/index'
export const bookmarksLink = '/pkg-classics/bookmarks/index'
export const notesLink = '/pkg-classics/notes/index'
export const assistantLink = '/pkg-classics/ai-assistant/index'

export const bookLink = (id: string) => path`/pkg-classics/detail/index?id=${id}`
export const bookListLink = (id: string) => path`/pkg-classics/collection/index?id=${id}`
export const playerLink = (id: string) => path`/pkg-classics/audiobooks/player?id=${id}`

/** Without a chapter the reader goes on where the person stopped. */
export const readerLink = (bookId: string, chapterId?: string, position?: number) =>
  path`/pkg-classics/reader/index?bookId=${bookId}` +
  (chapterId ? path`&chapterId=${chapterId}` : '') +
  (position === undefined ? '' : path`&pos=${position}`)

export const audiobooksLink = '/pkg-classics/audiobooks/index'

export const companionLink = (chapterId: string, bookTitle: string, chapterTitle: string) =>
  path`/pkg-classics/companion/index?chapterId=${chapterId}&bookTitle=${bookTitle}&chapterTitle=${chapterTitle}`
