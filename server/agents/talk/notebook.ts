/**
 * What our editors have written for the agents of each field, in `notebooks`, and in COMMON for all of them. A note begins with
 * "# the words of a question | titles of what to read next"; with "#?" it is general, and comes after the library.
 * Quotations stand in 「」.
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

/** Of several that fit, the first that has not been said yet. */
export function findNote(
  field: string,
  question: string,
  said: string[] = [],
  isGeneral = false,
): Note | undefined {
  const fitting = readNotebook(field).filter(
    (note) => note.isGeneral === isGeneral && note.words.test(question),
  )
  return fitting.find(({ text }) => !said.includes(text)) ?? fitting[0]
}
