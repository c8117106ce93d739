import { readQuestion } from './question'
import type { Subject } from './subjects'

/** A subject that a question speaks of, and the words that name it there. */
export interface Mention {
  subject: Subject
  words: string[]
}

/** 论语 is not named by 半部论语治天下. */
const isPart = ({ words }: Mention, mentions: Mention[]) =>
  words.every((word) =>
    mentions.some((other) => other.words.some((longer) => longer !== word && longer.includes(word))),
  )

export const findExactly = (question: string, subjects: Subject[]): Mention[] =>
  subjects
    .map((subject) => ({ subject, words: subject.names.filter((name) => question.includes(name)) }))
    .filter(({ words }) => words.length)
    .filter((mention, _, all) => !isPart(mention, all))
    .sort((one, other) => question.indexOf(one.words[0]) - question.indexOf(other.words[0]))

export const leaveOut = (text: string, words: string[]): string =>
  words
    .toSorted((one, other) => other.length - one.length)
    .reduce((left, word) => left.replaceAll(word, ' '), text)

const heardNames = new Map<string, string>()

/** People type by sound: 三顾毛庐 is taken for 三顾茅庐, as one of its characters at least is right. */
async function findBySound(question: string, subjects: Subject[]): Promise<Mention[]> {
  const { pinyin } = await import('pinyin-pro')
  const listen = (text: string) => pinyin(text, { toneType: 'none', type: 'array' })
  const asked = readQuestion(question)
    .rest.replace(/\P{sc=Han}/gu, '')
    .slice(0, 60)
  const sounds = listen(asked)
  const findWords = (name: string) => {
    const heard = heardNames.get(name) ?? listen(name).join()
    heardNames.set(name, heard)
    const place = sounds.findIndex((_, start) => sounds.slice(start, start + name.length).join() === heard)
    const words = asked.slice(place, place + name.length)
    return place >= 0 && [...words].some((character) => name.includes(character)) ? words : []
  }
  return subjects
    .map((subject) => ({ subject, words: subject.names.flatMap(findWords) }))
    .filter(({ words }) => words.length)
}

/** 锄禾 begins 锄禾日当午: a few words are enough to ask who wrote a line, or where it stands. */
function findByBeginning(question: string, subjects: Subject[]): Mention[] {
  const { kinds, rest } = readQuestion(question)
  const words = rest.trim()
  if (words.length < 2 || !kinds.some((kind) => '谁作源续'.includes(kind))) return []
  return subjects
    .filter(({ names }) => names.some((name) => name.startsWith(words)))
    .map((subject) => ({
      subject,
      words: [words, ...subject.names.filter((name) => name.startsWith(words))],
    }))
}

/** The subjects that a question names, in whichever way finds one first. */
export async function findMentions(question: string, subjects: Subject[]): Promise<Mention[]> {
  const exact = findExactly(question, subjects)
  if (exact.length) return exact
  const begun = findByBeginning(question, subjects)
  return begun.length ? begun : findBySound(question, subjects)
}
