import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { compose } from '@server/ai/compose'
import type { DictionaryLookupEntry } from '@/charts/zidian/characterAnalysis'
import type { StrokeData } from '@/charts/zidian/strokes'
import { findCharacter, readTable } from './characters'
import glossTable from './data/characterGlosses.txt?raw'
import originTable from './data/characterOrigins.txt?raw'
import wordTable from './data/characterWords.txt?raw'
import { nameCharacters } from './engines/naming/nameBook'

/** What the commonest characters mean. */
export const glosses = new Map(readTable(glossTable) as [char: string, gloss: string][])

const words = new Map(readTable(wordTable).map(([char, text]) => [char, text.split(/(?=【)/)]))

export const origins = new Map(
  readTable(originTable).map(([char, definition, story]) => [char, { definition, story }]),
)

/** Each known character of the text, once. */
export function lookUp(text: string): DictionaryLookupEntry[] {
  const characters = new Set([...text].slice(0, 20))
  return [...characters].filter(findCharacter).map((char) => {
    const meaning = nameCharacters.get(char)?.meaning
    return {
      char,
      explanation: compose(
        glosses.has(char) && `${glosses.get(char)}。`,
        meaning && `入名取意：${meaning}。`,
        ...(words.get(char) ?? []),
      ),
    }
  })
}

const { resolve } = createRequire(import.meta.url)

/** A character whose strokes nobody has drawn has none. */
export async function readStrokes(char: string): Promise<StrokeData> {
  const none = { strokes: [], medians: [], radStrokes: [] }
  if (!/^\p{sc=Han}$/u.test(char)) return none
  try {
    return { ...none, ...JSON.parse(await readFile(resolve(`hanzi-writer-data/${char}.json`), 'utf8')) }
  } catch {
    return none
  }
}
