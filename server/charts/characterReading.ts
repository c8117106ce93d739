import { compose, splitSentences } from '@server/ai/compose'
import { readSources } from '@server/ai/passages'
import { Refusal } from '@server/base/answers'
import { elementSteps } from '@/charts/calendar/stemsBranches'
import type { CharacterAiReading } from '@/charts/zidian/characterAnalysis'
import { type CharacterEntry, findCharacter } from './characters'
import { glosses, origins } from './dictionary'
import { castProfile } from './engines/naming/birthProfile'
import { elementOfCharacter, withoutTone } from './engines/naming/characterTraits'
import { givenNames, namesAround } from './engines/naming/givenNames'
import {
  classicNames,
  isUnfitForNames,
  type NameCharacter,
  nameCharacters,
  pickQuotes,
  type Quote,
} from './engines/naming/nameBook'

/** Stands in for the language model: all that it says is taken from the dictionary, the poems and the library. */
export async function readCharacter(asked: string, birth: string): Promise<CharacterAiReading> {
  const entry = findCharacter(asked)
  if (!entry) throw new Refusal('暂未收录此字，请换一个字')
  const { char } = entry
  const { element } = elementOfCharacter(entry)
  const known = nameCharacters.get(char)
  const uses = [...pickQuotes(char, 2), ...(await findInLibrary(char))].filter(
    ({ quote }, i, all) => all.findIndex((other) => other.quote.includes(quote)) === i,
  )
  return {
    poetic: introduce(entry, uses[0]),
    shuowen: explainForm(entry),
    classicUse:
      compose(...uses.slice(0, 3).map(({ quote, source }) => `「${quote}」——《${source}》`)) ||
      `手边的典籍里没有查到「${char}」字的用例。`,
    nameExamples: known ? suggestNames(known) : [],
    ...(birth && { baziAdvice: adviseFor(birth, char, element) }),
    relatedChars: findRelated(entry, element),
  }
}

/** One short sentence from each of three books. */
async function findInLibrary(char: string): Promise<Quote[]> {
  const byBook = new Map<string, Quote>()
  for (const { source, text } of await readSources(['classics'])) {
    const [book] = source.split(' · ')
    if (byBook.has(book) || !text.includes(char)) continue
    const sentence = splitSentences(text).find(
      (one) => one.includes(char) && one.length > 6 && one.length <= 24 && !/[“”‘’「」]/.test(one),
    )
    if (sentence) byBook.set(book, { quote: sentence.trim().replace(/。$/, ''), source })
    if (byBook.size === 3) break
  }
  return [...byBook.values()]
}

function introduce({ char, pinyins }: CharacterEntry, use?: Quote): string {
  if (isUnfitForNames(char)) return `「${char}」字义不祥，读书时要认得，起名时宜避开。`
  const meaning = nameCharacters.get(char)?.meaning ?? glosses.get(char)
  const opening = meaning ? `「${char}」，${meaning}。` : `「${char}」读作 ${pinyins.join('、')}。`
  return use ? `${opening}念到它，便想起那句「${use.quote}」。` : opening
}

function explainForm({ char, kangxiRadical, structure, strokes, traditional }: CharacterEntry): string {
  const origin = origins.get(char)
  const facts = [
    `「${char}」在「${kangxiRadical}」部`,
    structure,
    traditional !== char && `繁体作「${traditional}」`,
    `康熙${strokes}画`,
  ]
  return compose(
    origin?.definition && `《说文解字》：「${origin.definition}。」`,
    origin && `${origin.story}。`,
    `${facts.filter(Boolean).join('，')}。`,
  )
}

const book = [...nameCharacters.values()]

/** The chosen names that hold the character, those from the classics first; made-up ones only where they are too few. */
function suggestNames({ char, gender: own, style }: NameCharacter): CharacterAiReading['nameExamples'] {
  const chosen = givenNames.filter(({ name }) => name.length === 2 && name.includes(char))
  const alike = givenNames.filter((other) => other.style === style && [other.gender, '中'].includes(own))
  const examples = [...chosen, ...pickFor(char, namesAround(alike, char, 0), 9)]
  return examples
    .filter(({ name }, i) => examples.findIndex((other) => other.name === name) === i)
    .slice(0, 3)
    .map(({ name, gender }) => {
      const poem = classicNames.get(name)?.poem
      const partner = name.replace(char, '')
      return {
        name,
        gender: gender === '中' ? '男女皆宜' : gender,
        meaning: poem
          ? `取自《${poem.source}》：「${poem.quote}」。`
          : `与「${partner}」相配：${nameCharacters.get(partner)!.meaning}。`,
      }
    })
}

function findRelated(entry: CharacterEntry, element: string): CharacterAiReading['relatedChars'] {
  const sound = withoutTone(entry.pinyins[0])
  const kinships: [string, (other: NameCharacter) => boolean][] = [
    ['音近', (other) => withoutTone(other.pinyins[0]) === sound],
    ['同部', (other) => other.kangxiRadical === entry.kangxiRadical],
    [`同属${element}`, (other) => other.element === element],
    [`可生${element}`, (other) => elementSteps(other.element, element) === 1],
  ]
  const related = new Map<string, string>()
  for (const [kinship, isKin] of kinships) {
    const kin = book.filter((other) => other.char !== entry.char && !related.has(other.char) && isKin(other))
    for (const { char, meaning } of pickFor(entry.char, kin, 2)) related.set(char, `${kinship}，${meaning}`)
  }
  return [...related].slice(0, 4).map(([char, reason]) => ({ char, reason }))
}

/** Always the same ones for a character, and others for the next. */
function pickFor<T>(char: string, list: T[], count: number): T[] {
  const start = char.codePointAt(0)! % (list.length || 1)
  return [...list.slice(start), ...list.slice(0, start)].slice(0, count)
}

function adviseFor(birth: string, char: string, element: string): string {
  try {
    const { xiyong, xiyongNote } = castProfile({ birth })
    return `${xiyongNote}喜用${xiyong.join('、')}，「${char}」属${element}，${xiyong.includes(element) ? '正可补益。' : '补益不显，可与喜用之字相配。'}`
  } catch {
    return '未能识别出生时间，请写成 1992-08-16 10:30 的样子再试。'
  }
}
