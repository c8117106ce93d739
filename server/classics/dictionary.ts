import { findCharacter, readTable } from '@server/charts/characters'
import table from './glosses.txt?raw'
import { findQuotations, readLibrary } from './quotations'
import { findReadings, readGenerally } from './readings'
import { dropPunctuation, simplify } from './script'

const glosses = new Map(
  readTable(table).map(([word, pinyin, meanings, explanation = '']) => [
    word,
    { pinyin, meanings: meanings.split('|'), explanation },
  ]),
)

export const hasGloss = (word: string) => glosses.has(word)

/** One line, such as "仁（rén）：爱人；…". */
export function glossInBrief(word: string): string {
  const gloss = glosses.get(word)
  return gloss ? `${word}（${gloss.pinyin}）：${gloss.meanings.join('；')}` : ''
}

/** What the dictionary has on a text: first its words, then its characters, the rarest in the library first. */
export async function glossText(text: string, limit = 8): Promise<string[]> {
  const simple = simplify(text)
  const library = await readLibrary()
  const words = [...glosses.keys()].filter((word) => simple.includes(word))
  const weigh = (word: string) =>
    word.length > 1 ? 0 : library.filter(({ characters }) => characters.includes(word)).length
  return words
    .map((word) => ({ word, weight: weigh(word) }))
    .sort((one, other) => one.weight - other.weight)
    .slice(0, limit)
    .map(({ word }) => glossInBrief(word))
}

/** The shortest telling sentence of each of three books. */
async function findUsages(word: string): Promise<string[]> {
  const byBook = new Map<string, string>()
  for (const { bookId, source, text } of await findQuotations(word)) {
    const sentence = text.split(/[。！？；：“”‘’]/).find((one) => one.includes(word) && one.length > 5)
    if (sentence && sentence.length <= 30 && !byBook.has(bookId))
      byBook.set(bookId, `${sentence}。——《${source}》`)
  }
  return [...byBook.values()].slice(0, 3)
}

/** Undefined for what is no word of one to eight Chinese characters. */
export async function lookUp(asked: string) {
  const word = dropPunctuation(simplify(asked))
  const characters = [...word]
  if (!characters.length || characters.length > 8) return undefined

  const entry = characters.length === 1 ? findCharacter(word) : undefined
  const gloss = glosses.get(word)
  const readings = new Set(gloss?.pinyin.split(' / ') ?? entry?.pinyins)
  for (const reading of await findReadings(word)) readings.add(reading.join(' '))
  const ofCharacters = [...new Set(characters)].filter(hasGloss).map(glossInBrief)
  const lack = ofCharacters.length
    ? '字典还没有这个词的条目，以上是其中各字的意思，连起来未必就是词义。'
    : '字典还没有写到它的释义，这里只列出读音和馆藏古籍中的用例。'
  return {
    word,
    pinyin: [...readings].join(' / ') || readGenerally(word).join(' '),
    radicals: entry?.radical || entry?.kangxiRadical || '',
    meanings: gloss?.meanings ?? ofCharacters,
    classicalUsages: await findUsages(word),
    explanation: gloss?.explanation ?? lack,
  }
}
