import { classics } from '@server/catalogue/classics'
import { readTable } from '@server/charts/characters'
import { customPinyin, pinyin } from 'pinyin-pro'
import type { Book } from './books'
import table from './readings.txt?raw'
import { dropPunctuation, simplify } from './script'
import { readParagraphs } from './texts'

/** One reading for each sign of the text; punctuation has an empty one. */
interface ReadText {
  text: string
  readings: string[]
}

const [general, ...exceptions] = table.split(/^# /m).map(readTable)
const usual = new Map(general.map(([words, reading]) => [words, reading]))
customPinyin(Object.fromEntries([...usual].filter(([words]) => words.length > 1)))

function readUsually(sign: string): string {
  const reading = usual.get(sign) ?? (dropPunctuation(sign) && pinyin(sign))
  usual.set(sign, reading)
  return reading
}

async function readBook(book: Book): Promise<ReadText> {
  const text = (await readParagraphs([book])).map((paragraph) => `${paragraph.text}\n`).join('')
  const readings = Array.from(text, readUsually)
  const [, ...rows] = exceptions.find(([[name]]) => name === book.name) ?? []
  for (const [character, reading, contexts] of rows)
    for (const context of contexts.split(' '))
      for (const { index } of text.matchAll(new RegExp(context.replace('_', character), 'g')))
        readings[index + context.indexOf('_')] = reading
  return { text, readings }
}

async function readLibrary(): Promise<ReadText> {
  const books = await Promise.all(classics.records.map(readBook))
  return {
    text: books.map(({ text }) => text).join(''),
    readings: books.flatMap(({ readings }) => readings),
  }
}

let library: Promise<ReadText> | undefined

/**
 * How the library reads these words, character by character; several times where its places differ. Only words that
 * stand nowhere as they are asked are also found across other punctuation.
 */
export async function findReadings(words: string): Promise<string[][]> {
  const asked = simplify(words)
  const pattern = [...dropPunctuation(asked)].join('[^\\p{sc=Han}\\n]*')
  if (!pattern) return []
  library ??= readLibrary()
  const { text, readings } = await library
  const found = [...text.matchAll(new RegExp(pattern, 'gu'))]
  const exact = found.filter(([match]) => asked.includes(match))
  const ways = (exact.length ? exact : found).map(({ index, 0: match }) =>
    readings.slice(index, index + match.length).filter(Boolean),
  )
  return [...new Map(ways.map((way) => [way.join(), way])).values()]
}

/** For words that stand in none of our books. */
export const readGenerally = (words: string): string[] =>
  pinyin(dropPunctuation(simplify(words)), { type: 'array', toneSandhi: false })
