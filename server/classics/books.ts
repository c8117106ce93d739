import { Refusal } from '@server/base/answers'
import { addCatalogueKind, toTarget } from '@server/catalogue/catalogue'
import { type CatalogueClassic, classics } from '@server/catalogue/classics'
import { classicCoverColor } from '@/ui/classicCoverColor'

export type Book = CatalogueClassic

/** A selection says so wherever it is listed. */
const introduce = ({ intro, edition }: Book) => (edition.endsWith('选本') ? `选本 · ${intro}` : intro)

addCatalogueKind('classic', {
  name: '古籍',
  records: () => classics.records,
  describe: (book) => ({
    title: book.title,
    subtitle: introduce(book),
    payload: { author: book.author, dynasty: book.dynasty, category: book.category },
    heat: book.readerCount / 5,
  }),
  otherTypes: ['CLASSIC_BOOK', 'EBOOK'],
})

export const toBookTarget = (bookId: string) => toTarget('classic', bookId)

export function needBook(id: string): Book {
  const book = classics.records.find((one) => one.id === id)
  if (!book) throw new Refusal('古籍不存在或已下架', 404, 404)
  return book
}

/** For our own tables, which name books by the names of their files. */
export const pickBooks = (names: string): Book[] =>
  names.split(' ').flatMap((name) => classics.records.filter((book) => book.name === name))

/** "new" is the order in which the books came into the library, the last first; anything else, the most read. */
export const sortBooks = (books: Book[], sort?: string): Book[] =>
  sort === 'new' ? books.toReversed() : books.toSorted((one, other) => other.readerCount - one.readerCount)

/** A book in any list. Some pages read `desc`, others `description`. */
export const describeBook = (book: Book) => ({
  id: book.id,
  title: book.title,
  author: book.author,
  dynasty: book.dynasty,
  category: book.category,
  desc: introduce(book),
  description: introduce(book),
  reads: book.readerCount,
  color: classicCoverColor(book.title),
  isFree: true,
  hasAI: true,
})
