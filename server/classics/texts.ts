import { Refusal } from '@server/base/answers'
import { classics } from '@server/catalogue/classics'
import { splitChapterText } from '@/classics/reader/splitChapterText'
import type { Book } from './books'

export interface Chapter {
  /** The book's id and the chapter's number, counted from 1 in reading order: "4002-1". */
  id: string
  bookId: string
  title: string
  /** Stands under the last chapter before it that is none. */
  isSubChapter: boolean
  content: string
  paragraphs: Paragraph[]
}

export interface Paragraph {
  /** The chapter's id and the position: "4002-1-0". */
  id: string
  bookId: string
  chapterId: string
  position: number
  /** Such as "论语 · 学而第一". */
  source: string
  /** As the reader shows it. */
  original: string
  /** In simplified characters and with punctuation, as it is quoted. */
  text: string
  /** `text` without its punctuation, as it is searched. */
  characters: string
}

const files = import.meta.glob<string>('./texts/*.txt', { query: '?raw', import: 'default' })

const readFile = async ({ name }: Book) =>
  name === 'zhouyi' ? (await import('./zhouyi')).writeZhouyi() : files[`./texts/${name}.txt`]()

async function parseBook(book: Book): Promise<Chapter[]> {
  const [file, { simplify, dropPunctuation }] = await Promise.all([readFile(book), import('./script')])
  const show = book.edition.startsWith('白文') ? dropPunctuation : (text: string) => text

  return [...file.matchAll(/^(#+) (.+)\n([^#]+)/gm)].map(([, marks, title, body], index) => {
    const id = `${book.id}-${index + 1}`
    const paragraphs = splitChapterText(body).map((written, position) => {
      const text = simplify(written)
      return {
        id: `${id}-${position}`,
        bookId: book.id,
        chapterId: id,
        position,
        source: `${book.title} · ${title}`,
        original: show(written),
        text,
        characters: dropPunctuation(text),
      }
    })
    const content = paragraphs.map(({ original }) => original).join('\n')
    return { id, bookId: book.id, title, isSubChapter: marks.length > 1, content, paragraphs }
  })
}

const parsed = new Map<string, Promise<Chapter[]>>()

/** In reading order. A book is read when it is first asked for. */
export function readChapters(book: Book): Promise<Chapter[]> {
  const chapters = parsed.get(book.id) ?? parseBook(book)
  parsed.set(book.id, chapters)
  return chapters
}

export async function readParagraphs(books = classics.records): Promise<Paragraph[]> {
  const chapters = await Promise.all(books.map(readChapters))
  return chapters.flat().flatMap(({ paragraphs }) => paragraphs)
}

/** With `bookId`, a chapter of another book is refused too. */
export async function needChapter(id: string, bookId = id.split('-')[0]): Promise<Chapter> {
  const book = classics.records.find((one) => one.id === bookId)
  const chapter = book && (await readChapters(book)).find((one) => one.id === id)
  if (!chapter) throw new Refusal('章节不存在', 404, 404)
  return chapter
}

export async function needParagraph(id: string): Promise<Paragraph> {
  const { paragraphs } = await needChapter(id.replace(/-\d+$/, ''))
  const paragraph = paragraphs.find((one) => one.id === id)
  if (!paragraph) throw new Refusal('段落不存在', 404, 404)
  return paragraph
}
