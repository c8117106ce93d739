import { Refusal } from '@server/base/answers'
import type { CharacterAiReading, DictionaryLookupEntry } from '@/charts/naming/characterAnalysis'
import { findCharacter, readTable } from './characters'
import wordTable from './data/characterWords.txt?raw'
import { castProfile } from './engines/naming/birthProfile'
import { elementOfCharacter } from './engines/naming/characterTraits'
import { nameCharacters, quotesWith } from './engines/naming/nameBook'

let words: Map<string, string> | undefined

/** Each known character of the text, once. */
export function lookUp(text: string): DictionaryLookupEntry[] {
  words ??= new Map(readTable(wordTable).map(([char, text]): [string, string] => [char, text]))
  const characters = new Set([...text].slice(0, 20))
  return [...characters].filter(findCharacter).map((char) => {
    const meaning = nameCharacters.get(char)?.meaning
    return { char, explanation: (meaning ? `${meaning}。` : '') + (words?.get(char) ?? '') }
  })
}

/** Stands in for the language model: what it says is put together from the dictionary. */
export function readCharacter(asked: string, birth: string): CharacterAiReading {
  const entry = findCharacter(asked)
  if (!entry) throw new Refusal('暂未收录此字，请换一个字')
  const { char, kangxiRadical, structure, strokes, traditional } = entry
  const { element } = elementOfCharacter(entry)
  const known = nameCharacters.get(char)
  const quotes = quotesWith(char)
  const partners = quotes.flatMap(({ quote }) => {
    const partner = [...quote.slice(quote.indexOf(char) + 1)].find(
      (other) => other !== char && nameCharacters.has(other),
    )
    return partner ? [nameCharacters.get(partner)!] : []
  })
  const related = [...nameCharacters.values()].filter(
    (other) => other.element === element && other.char !== char,
  )
  return {
    poetic: quotes.length ? `${quotes[0].quote}。` : `一笔一画，皆是「${char}」中天地。`,
    shuowen: `「${char}」从「${kangxiRadical}」部，${structure || '字形古朴'}，${traditional === char ? '' : `繁体作「${traditional}」，`}康熙${strokes}画。`,
    classicUse: quotes.length
      ? quotes
          .slice(0, 3)
          .map(({ quote, source }) => `「${quote}」（${source}）`)
          .join('；')
      : '常见典籍中多作平实之用。',
    nameExamples: [...new Set(partners)].slice(0, 3).map((partner) => ({
      name: char + partner.char,
      gender: partner.gender === '中' ? '男女皆宜' : partner.gender,
      meaning: known ? `${known.meaning}；${partner.meaning}` : partner.meaning,
    })),
    ...(birth && { baziAdvice: adviseFor(birth, char, element) }),
    relatedChars: related
      .slice(strokes % 20, (strokes % 20) + 4)
      .map((other) => ({ char: other.char, reason: `同属${element}，${other.meaning}` })),
  }
}

function adviseFor(birth: string, char: string, element: string): string {
  try {
    const { xiyong, xiyongNote } = castProfile({ birth })
    return `${xiyongNote}喜用${xiyong.join('、')}，「${char}」属${element}，${xiyong.includes(element) ? '正可补益。' : '补益不显，可与喜用之字相配。'}`
  } catch {
    return '未能识别出生时间，请写成 1992-08-16 10:30 的样子再试。'
  }
}
