import { type CatalogueEntry, listCatalogue, searchCatalogue } from '@server/catalogue/catalogue'
import { findQuotations } from '@server/classics/quotations'
import type { Paragraph } from '@server/classics/texts'

/** The kinds whose hits have a page to open. */
export const searchedTypes = ['article', 'video', 'poem', 'course', 'product', 'circle', 'classic', 'user']

export type Hit = CatalogueEntry & {
  /** The text in which the keyword stands. */
  foundIn: string
}

const longestKeyword = 100

export const readKeyword = (given = '') => [...given.trim()].slice(0, longestKeyword).join('')

/** The library holds characters and punctuation alone: "c++入门" is no line of it. */
export const findLines = async (words: string): Promise<Paragraph[]> =>
  /^[\p{sc=Han}\s，。、；：？！“”‘’「」,.;:?!]+$/u.test(words) ? findQuotations(words) : []

/** Books and poems name a writer of old, who has no account. */
const findByWriter = (word: string): Hit[] =>
  ['classic', 'poem']
    .flatMap(listCatalogue)
    .map((entry) => ({ ...entry, foundIn: String(entry.payload?.author ?? '') }))
    .filter(({ foundIn }) => foundIn.includes(word))

/** The book that has the words most often comes first. */
async function findByLine(word: string): Promise<Hit[]> {
  const lines = await findLines(word)
  return listCatalogue('classic')
    .map((book) => ({ book, own: lines.filter(({ bookId }) => bookId === book.id) }))
    .filter(({ own }) => own.length)
    .sort((one, other) => other.own.length - one.own.length || other.book.heat - one.book.heat)
    .map(({ book, own }) => ({ ...book, foundIn: own[0].text }))
}

const isSame = (one: Hit) => (other: Hit) => one.type === other.type && one.id === other.id

async function findWord(word: string): Promise<Hit[]> {
  const hits = [...searchCatalogue(word, searchedTypes), ...findByWriter(word), ...(await findByLine(word))]
  return hits.filter((hit) => hits.find(isSame(hit)) === hit)
}

/** What holds every word of the keyword, titles before texts. The marks around a title or a line are no part of it. */
export async function findHits(keyword: string): Promise<Hit[]> {
  const words = readKeyword(keyword).match(/[^\s《》“”「」]+/g) ?? []
  const [first = [], ...others] = await Promise.all(words.slice(0, 5).map(findWord))
  return first.filter((hit) => others.every((hits) => hits.some(isSame(hit))))
}
