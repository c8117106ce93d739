import { coversQuestion } from '@server/ai/passages'
import { readQuestion } from '@server/ai/question'

/**
 * What our editors have written for the agents of each field, in `notebooks`, and in COMMON for all of them. A note begins with
 * "# the words of a question | titles of what to read next"; with "#?" it is general, and comes after the library.
 * Quotations stand in 「」. SERVICE is about the app itself: customer service names a page and its address there, and leaves the
 * general notes, which know no records, to the others.
 */
export interface Note {
  words: RegExp
  isGeneral: boolean
  text: string
  titles: string[]
}

const files = import.meta.glob<string>('./notebooks/*.txt', { query: '?raw', import: 'default', eager: true })

export const readNotebook = (field: string): Note[] =>
  (files[`./notebooks/${field}.txt`] ?? '')
    .split(/^#/m)
    .slice(1)
    .map((note) => {
      const [head, ...lines] = note.trim().split('\n')
      const [words, ...titles] = head.replace(/^\? /, '').split(' | ')
      return {
        words: new RegExp(words, 's'),
        isGeneral: head.startsWith('?'),
        text: lines.join('\n'),
        titles,
      }
    })

/** A note that only shares a word with a question does not answer it: the rest of what is asked must be in it too. */
function answers(question: string, { words, isGeneral, text }: Note): boolean {
  const left = question.replace(new RegExp(words, 'gs'), ' ')
  const { rest } = readQuestion(left)
  const { kinds } = readQuestion(isGeneral ? question : left)
  if (kinds.some((kind) => '谁作代时地名数'.includes(kind))) return false
  return (
    !kinds.some((kind) => (kinds.includes('法') ? '因源比否' : '因源义列比否').includes(kind)) ||
    !rest.replace(/[\P{L}这那首一个在和我还从]/gu, '') ||
    coversQuestion(left, { source: '', text })
  )
}

/** Of several that fit, the first that has not been said yet. */
export function findNote(
  field: string,
  question: string,
  said: string[] = [],
  isGeneral = false,
): Note | undefined {
  const fitting = readNotebook(field).filter(
    (note) => note.isGeneral === isGeneral && note.words.test(question) && answers(question, note),
  )
  return fitting.find(({ text }) => !said.includes(text)) ?? fitting[0]
}

/** How something in the app is done. */
export const findHelp = (question: string): Note | undefined =>
  findNote('SERVICE', question) ?? findNote('SERVICE', question, [], true)
