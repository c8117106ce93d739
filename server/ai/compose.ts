import { coversQuestion, findPassages, type Passage } from './passages'

/** How one of the app's assistants speaks. */
export interface Voice {
  /** Before what was found. */
  opening?: string
  /** After it, such as a question back. */
  closing?: string
  /** All that is said when nothing was found. */
  nothingFound?: string
}

const longestQuote = 120

export const splitSentences = (text: string): string[] =>
  text.match(/[^。！？\n]+[。！？]*[”’」』]*/g)?.filter((sentence) => sentence.trim()) ?? []

/** The marks of the speeches that are still going on after these words, as in 子曰：“学而时习之。 */
const findOpenMarks = (words: string): string[] => words.replace(/“[^”]*”|‘[^’]*’/g, '').match(/[“‘]/g) ?? []

/**
 * Word for word, with its source. Of a long passage, the stretch that begins with the sentence asked about, or with the one in
 * which the speaker is named, if that is near enough. A speech that is cut keeps its marks.
 */
export function quote({ source, text }: Passage, question = ''): string {
  if (text.length <= longestQuote) return `「${text}」（${source}）`
  const sentences = splitSentences(text).map((sentence) => ({ source: '', text: sentence }))
  const [best = sentences[0]] = findPassages(question, sentences, 1)
  const asked = text.indexOf(best.text)
  const start =
    sentences
      .map((sentence) => text.indexOf(sentence.text))
      .filter((place) => place <= asked && asked + best.text.length <= place + longestQuote)
      .findLast((place) => !findOpenMarks(text.slice(0, place)).length) ?? asked
  const rest = [...text.slice(start)]
  const stretch = rest.slice(0, longestQuote).join('')
  const shown = rest.length > longestQuote ? (/^.*[。！？][”’」』]*/s.exec(stretch)?.[0] ?? stretch) : stretch
  const opening = findOpenMarks(text.slice(0, start)).join('')
  const closing = findOpenMarks(opening + shown).map((mark) => (mark === '“' ? '”' : '’'))
  return `「${opening}${start ? '……' : ''}${shown}${shown.length < text.length - start ? '……' : ''}${closing.reverse().join('')}」（${source}）`
}

/** The paragraphs of an answer as one text. What has no ground in the record is given as false, and left out. */
export const compose = (...paragraphs: (string | false | undefined)[]): string =>
  paragraphs.filter(Boolean).join('\n')

/**
 * Answers from these passages alone, and hands back those that it has quoted.
 *
 *     answerFrom(question, await readSources(['classics', 'catalogue'], user.id), voice)
 */
export function answerFrom<T extends Passage>(question: string, passages: T[], voice: Voice = {}) {
  const {
    opening = '我查到了这些：',
    closing,
    nothingFound = '我手边的资料里没有查到相关的内容，不敢乱说。换个说法，或者给我一句原文，我再找找。',
  } = voice
  const quoted = findPassages(question, passages, 20)
    .filter((passage) => coversQuestion(question, passage))
    .slice(0, 3)
  const quotes = quoted.map((passage) => quote(passage, question))
  return { text: quoted.length ? compose(opening, ...quotes, closing) : nothingFound, quoted }
}
