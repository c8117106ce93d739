import { explainDate } from './almanac'
import { compose } from './compose'
import { findExactly, findMentions, leaveOut, type Mention } from './mentions'
import { asksForFact, type Kind, readQuestion, readTerms, tells, toWrittenWords } from './question'
import { dropMarks, readClauses, readSubjects, type Subject } from './subjects'

const asksBefore = /[上前]半?一?句/

/** The clause that comes after these words, or before them; or the first one. What is repeated is meant where it stands first. */
export function continueLine(verses: string, words: string[], question: string): string {
  const clauses = readClauses(verses)
  const places = clauses.flatMap((clause, place) =>
    words.includes(clause) && clauses.indexOf(clause) === place ? place : [],
  )
  const last = /第一句|开头/.test(question) ? undefined : places.at(-1)
  const next = asksBefore.test(question) ? clauses[places[0] - 1] : clauses[(last ?? -1) + 1]
  return next && !next.startsWith('…') ? `${next}。` : ''
}

/** 必有我师 of 三人行必有我师, when 三人行 is all that is named. */
function endSaying(names: string[], words: string[]): string {
  const [word] = words.toSorted((one, other) => other.length - one.length)
  const whole = names.find((name) => name.startsWith(word) && name !== word)
  return whole ? `${whole.slice(word.length)}。` : ''
}

export interface Fact {
  text: string
  /** Of its subject, the usual one first. */
  names: string[]
}

/** 水泡 is in 泡绿茶的水 too. */
const hasTerm = (text: string, [first, last = '']: string): boolean =>
  RegExp(`${first}.{0,3}${last}|${last}.{0,3}${first}`).test(text)

/** The line on this subject that answers the question best, and how well it does. */
function findLine({ subject: { names, lines, verses }, words }: Mention, question: string) {
  const { kinds: left, rest } = readQuestion(toWrittenWords(leaveOut(question, words)))
  const next =
    left.includes('续') &&
    (verses ? continueLine(verses, words, question) : !asksBefore.test(question) && endSaying(names, words))
  if (next) return { names, text: next, fit: 6 }
  const terms = readTerms(rest)
  // A name may hold the question: 和什么冲.
  const kinds = left.length || verses || !terms.length ? left : readQuestion(question).kinds
  // What or who something is, its introduction says.
  const marksOf = (kind: Kind) => terms.length || verses || !'义谁否'.includes(kind)
  const meant = verses && !terms.length ? 1 : 2 // a poem shares its title with other things
  // 四大发明 is meant, and not 四大; and of two things rather the one that is named first.
  const named = Math.max(0, ...words.map(({ length }) => length)) / 10 - question.indexOf(words[0]) / 100
  const [best] = lines
    .map(({ marks, text, written }) => {
      const covered = terms.length ? terms.filter((term) => hasTerm(written, term)).length / terms.length : 1
      const canTell = kinds.every((kind) => tells(kind, text))
      const isMeant = kinds.filter((kind) => marks.includes(kind) && marksOf(kind)).length
      const isTold = !marks && (kinds.length || covered === 1) && canTell
      const isWhole =
        covered === 1 &&
        terms.join('').length > (canTell && kinds.length ? 1 : 2) &&
        !kinds.some((kind) => '法学续'.includes(kind))
      const inOrder = terms.length > 1 && RegExp(terms.join('.{0,3}')).test(written) ? 0.3 : 0
      const fit = 3 * covered + inOrder + (isMeant ? meant + isMeant / 10 : isTold ? 1 : isWhole ? 0 : -9)
      return { names, text, fit: covered < 0.5 || (covered === 0.5 && terms.length > 1) ? 0 : fit + named }
    })
    .sort((one, other) => other.fit - one.fit)
  return best
}

/** What an assistant knows of the thing that it speaks for, such as its course: a question need not name it. */
export function tellOfItself(self: Subject, asked: string): string | undefined {
  const question = dropMarks(asked)
  const words = self.names.filter((name) => question.includes(name))
  const lines = self.lines.filter(({ marks }) => marks || words.length)
  const { text, fit } = findLine({ subject: { ...self, lines }, words }, question)
  const asksForIt = words.length || asksForFact(question) || readTerms(readQuestion(question).rest).length
  return asksForIt && fit > 3 ? text : undefined
}

/** Of two things in one question, what there is to say about each; or about that one which is asked for. */
function findBoth([one, other]: Mention[], question: string): Fact | undefined {
  const { kinds } = readQuestion(question)
  const isCompared = kinds.includes('比')
  // Two names of one thing.
  if (!other) return isCompared && one?.words.length > 1 ? findLine(one, '') : undefined
  const withoutNames = leaveOut(question, [...one.words, ...other.words])
  const found = [one, other].map((mention) => findLine(mention, withoutNames))
  const [best, next] = found.toSorted((first, second) => second.fit - first.fit)
  if (best.fit > next.fit + 0.9 && best.fit > 4) return best
  // "弟子规是孔子写的吗" asks about the book.
  if (!isCompared && !/[和与跟、]|还是/.test(question))
    return kinds.some((kind) => '作源'.includes(kind)) && best.fit > 0 ? best : undefined
  const [first, second] = isCompared ? [findLine(one, ''), findLine(other, '')] : found
  if (Math.min(first.fit, second.fit) <= 0 || first.text === second.text) return undefined
  return { text: `${first.text}\n${second.text}`, names: [...first.names, ...second.names] }
}

/** Who or what is described: "造纸术是谁发明的", "七十岁叫什么". All that is said of it must be true. */
function findDescribed(question: string, subjects: Subject[]): Fact | undefined {
  const { kinds, rest } = readQuestion(toWrittenWords(question))
  const terms = readTerms(rest)
  // 子平入门十二讲 is a course, and not what 入门 asks for.
  if (terms.join('').length < 4 || kinds.includes('学') || !kinds.some((kind) => '谁作名'.includes(kind)))
    return undefined
  return subjects
    .map(({ names, lines: [{ text, written }] }) => ({ names, text, written }))
    .find(({ written }) => terms.every((term) => RegExp([...term].join('.{0,2}')).test(written)))
}

/**
 * What our editors know about this, in a sentence or two. What a question leaves out is taken from the `earlier` ones:
 * "他是哪里人", "那孟子呢". Two questions in one are answered one after the other.
 */
export async function findFact(asked: string, earlier: string[] = []): Promise<Fact | undefined> {
  const [one, other, ...more] = asked
    .split(/[\s，,？?；;]+/)
    .filter((part) => readQuestion(part).kinds.length)
  if (other && !more.length) {
    const [first, second] = [await findOneFact(one, earlier), await findOneFact(other, [...earlier, one])]
    if (first && second && first.text !== second.text)
      return { text: compose(first.text, second.text), names: [...first.names, ...second.names] }
  }
  return findOneFact(asked, earlier)
}

async function findOneFact(asked: string, earlier: string[]): Promise<Fact | undefined> {
  const date = explainDate(asked)
  if (date) return { text: date, names: [] }

  const subjects = await readSubjects()
  const answer = async (named: string, request: string): Promise<Fact | undefined> => {
    const mentions = await findMentions(named, subjects)
    const [best] = mentions
      .map((mention) => findLine(mention, request))
      .filter(({ text, fit }) => text && fit > 0)
      .sort((one, other) => other.fit - one.fit)
    return best ?? findBoth(mentions, request)
  }

  const question = dropMarks(asked)
  if (!question) return undefined // a mark alone asks for nothing
  const before = earlier.toReversed().map(dropMarks).filter(Boolean)
  if (before.length && /呢$/.test(question)) {
    const last = (await findMentions(before[0], subjects)).flatMap(({ words }) => words)
    const known = await answer(question, leaveOut(before[0], last))
    if (known) return known
  }
  for (const named of /[他她]/.test(question) ? [...before, question] : [question, ...before]) {
    const known = await answer(named, question)
    if (known) return known
  }
  return findDescribed(question, subjects)
}

/**
 * What the things are that a question names, for when nothing that we know answers the question itself. It says so, unless the
 * question asked for little more.
 */
export async function sayWhatItIs(question: string): Promise<Fact | undefined> {
  const mentions = findExactly(dropMarks(question), await readSubjects())
    .filter(({ words }) => !words.some((word) => readQuestion(word).kinds.includes('名'))) // 叫什么 is no thing
    .slice(0, 2)
  const names = mentions.flatMap(({ words }) => words)
  const { kinds, rest } = readQuestion(leaveOut(dropMarks(question), names))
  const terms = readTerms(rest)
  const left = new Set(terms.join('')).size
  if (!names.length || left > 6 || kinds.includes('学')) return undefined
  const isEnough =
    names.some((name) => readQuestion(name).kinds.length) ||
    (!left && kinds.every((kind) => '义比'.includes(kind)))
  const closest = mentions.map(
    ({ subject: { lines } }) =>
      lines.find(
        ({ marks, written }) =>
          !isEnough &&
          kinds.some((kind) => !'义列比因'.includes(kind) && marks.includes(kind)) &&
          (!terms.length || terms.some((term) => term.length > 1 && written.includes(term))),
      ) ?? lines[0],
  )
  return { text: compose(...closest.map(({ text }) => text), !isEnough && '更细的我说不准。'), names }
}
