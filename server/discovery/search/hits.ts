import { type CatalogueEntry, listCatalogue, searchCatalogue } from '@server/catalogue/catalogue'
import { findQuotations, readLibrary } from '@server/classics/quotations'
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

/** The marks around a title or a line are no part of a word. */
const splitWords = (keyword: string): string[] =>
  readKeyword(keyword)
    .match(/[^\s《》“”「」·]+/g)
    ?.slice(0, 5) ?? []

/** The beginning of each chapter that is named so, by itself or with its book: 逍遥游, 庄子·逍遥游, 乾卦. */
async function findChapters(keyword: string): Promise<Paragraph[]> {
  const words = splitWords(keyword)
  return (await readLibrary()).filter(({ position, source }) => {
    if (position > 0) return false
    const [book, chapter] = source.split(' · ')
    const name = book === '周易' ? `${source} ${chapter}卦` : source
    return (
      words.every((word) => name.includes(word)) &&
      words.some((word) => word.length > 1 && !book.includes(word))
    )
  })
}

/** The chapters of this name, then the paragraphs that hold these words. */
export const findPlaces = async (keyword: string): Promise<Paragraph[]> => [
  ...new Set([...(await findChapters(keyword)), ...(await findLines(keyword))]),
]

/** What people also call a book, a writer or an art, and a name under which it stands here. */
export const usualNames = new Map([
  ['易经', '周易'],
  ['老子', '道德经'],
  ['南华经', '庄子'],
  ['诗三百', '诗经'],
  ['太史公', '司马迁'],
  ['苏东坡', '苏轼'],
  ['李易安', '李清照'],
  ['五柳先生', '陶渊明'],
  ['八字', '子平'],
  ['四柱', '八字'],
  ['堪舆', '风水'],
])

export const toUsualName = (word: string) => usualNames.get(word) ?? word

/** Books and poems name a writer of old, who has no account. */
const findByWriter = (word: string): Hit[] =>
  ['classic', 'poem']
    .flatMap(listCatalogue)
    .map((entry) => ({ ...entry, foundIn: String(entry.payload?.author ?? '') }))
    .filter(({ foundIn }) => foundIn.includes(word))

/** The book with a chapter of this name comes first, then the one that has the words most often. */
async function findByLine(word: string): Promise<Hit[]> {
  const [chapters, lines] = await Promise.all([findChapters(word), findLines(word)])
  return listCatalogue('classic')
    .map((book) => {
      const [named, own] = [chapters, lines].map((found) => found.filter(({ bookId }) => bookId === book.id))
      return { book, first: named[0] ?? own[0], isNamed: Math.sign(named.length), count: own.length }
    })
    .filter(({ first }) => first)
    .sort(
      (one, other) =>
        other.isNamed - one.isNamed || other.count - one.count || other.book.heat - one.book.heat,
    )
    .map(({ book, first }) => ({ ...book, foundIn: first.text }))
}

const isSame = (one: Hit) => (other: Hit) => one.type === other.type && one.id === other.id

async function findWord(word: string): Promise<Hit[]> {
  const names = [...new Set([word, toUsualName(word)])]
  const hits = [
    ...names.flatMap((name) => [...searchCatalogue(name, searchedTypes), ...findByWriter(name)]),
    ...(await findByLine(word)),
  ]
  return hits.filter((hit) => hits.find(isSame(hit)) === hit)
}

/** What holds every word of the keyword, titles before texts. */
export async function findHits(keyword: string): Promise<Hit[]> {
  const [first = [], ...others] = await Promise.all(splitWords(keyword).map(findWord))
  return first.filter((hit) => others.every((hits) => hits.some(isSame(hit))))
}
