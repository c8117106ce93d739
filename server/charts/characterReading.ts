import { compose, splitSentences } from '@server/ai/compose'
import { readSources } from '@server/ai/passages'
import { Refusal } from '@server/base/answers'
import { elementSteps } from '@/charts/calendar/stemsBranches'
import type { CharacterAiReading } from '@/charts/zidian/characterAnalysis'
import { type CharacterEntry, findCharacter } from './characters'
import { origins } from './dictionary'
import { castProfile } from './engines/naming/birthProfile'
import { elementOfCharacter, withoutTone } from './engines/naming/characterTraits'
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
  const uses = [...pickQuotes(char, 2), ...(await findInLibrary(char))].filter(
    ({ quote }, i, all) => all.findIndex((other) => other.quote.includes(quote)) === i,
  )
  return {
    poetic: introduce(entry, uses[0]),
    shuowen: explainForm(entry),
    classicUse:
      compose(...uses.slice(0, 3).map(({ quote, source }) => `「${quote}」——《${source}》`)) ||
      `手边的典籍里没有查到「${char}」字的用例。`,
    nameExamples: nameCharacters.has(char) ? suggestNames(char, element) : [],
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
  const meaning = nameCharacters.get(char)?.meaning
  const opening = meaning
    ? `「${char}」，${meaning}。`
    : `「${char}」读作 ${pinyins.join('、')}，入名不多见。`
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

/** Names from the classics come first, then those with a character whose element it feeds. */
function suggestNames(char: string, element: string): CharacterAiReading['nameExamples'] {
  const own = nameCharacters.get(char)!.gender
  const suits = ({ char: other, gender }: NameCharacter) =>
    other !== char && (own === '中' || gender === '中' || gender === own)
  const tell = (gender: string) => (gender === '中' ? '男女皆宜' : gender)
  const fromClassics = [...classicNames]
    .filter(([name]) => name.includes(char))
    .map(([name, { gender, poem }]) => ({
      name,
      gender: tell(gender),
      meaning: `取自《${poem.source}》：「${poem.quote}」。`,
    }))
  const fed = book.filter(
    (partner) =>
      suits(partner) &&
      elementSteps(element, partner.element) === 1 &&
      !classicNames.has(char + partner.char),
  )
  const byElement = pickFor(char, fed, 3).map((partner) => ({
    name: char + partner.char,
    gender: tell(own === '中' ? partner.gender : own),
    meaning: `${element}生${partner.element}，两字相生；「${partner.char}」，${partner.meaning}。`,
  }))
  return [...fromClassics, ...byElement].slice(0, 3)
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
