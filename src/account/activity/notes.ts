import { formatDateTime } from '@/core/format'

export interface ServerNote {
  id: string
  bookId: string
  book: { title?: string } | null
  chapter: { title?: string } | null
  /** The sentence that it is about. */
  originalText?: string
  content: string
  updatedAt: string
}

export interface MyNoteItem {
  id: string
  source: 'classic'
  sourceName: string
  bookId: string
  bookTitle: string
  chapter: string
  originalText: string
  content: string
  updatedAt: string
}

export const toMyNote = (note: Partial<ServerNote>): MyNoteItem => ({
  id: `classic_${note.id}`,
  source: 'classic',
  sourceName: '古籍',
  bookId: note.bookId ?? '',
  bookTitle: note.book?.title || '古籍',
  chapter: note.chapter?.title ?? '',
  originalText: note.originalText ?? '',
  content: note.content ?? '',
  updatedAt: formatDateTime(note.updatedAt),
})
