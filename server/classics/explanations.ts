import { type Book, needBook } from './books'
import { type Paragraph, readParagraphs } from './texts'

/** What our editors have written on one paragraph. */
export interface Explanation {
  /**
   * Words by which the paragraph is found: it says just these, or is the first of the book that has them. Readers see
   * them in the questions that the companion suggests; it knows a whole clause of four characters or more best.
   */
  words: string
  translation: string
  notes: string[]
  /** Why it is worth thinking about; may be empty. */
  comment: string
}

const files = import.meta.glob<string>('./explanations/*.txt', { query: '?raw', import: 'default' })

export const hasExplanations = ({ name }: Book) => `./explanations/${name}.txt` in files

export async function readExplanations(book: Book): Promise<(Explanation & { paragraph?: Paragraph })[]> {
  const file = (await files[`./explanations/${book.name}.txt`]?.()) ?? ''
  const paragraphs = await readParagraphs([book])
  return [...file.matchAll(/^# (.+)\n([^#]+)/gm)].map(([, words, body]) => {
    const lines = (mark: string) =>
      body.split('\n').flatMap((line) => (line.startsWith(`${mark} `) ? line.slice(2) : []))
    return {
      words,
      translation: lines('译').join(''),
      notes: lines('注'),
      comment: lines('解').join(''),
      paragraph:
        paragraphs.find(({ characters }) => characters === words) ??
        paragraphs.find(({ characters }) => characters.includes(words)),
    }
  })
}

export async function findExplanation({ bookId, characters }: Paragraph): Promise<Explanation | undefined> {
  const explanations = await readExplanations(needBook(bookId))
  return explanations.find(({ paragraph }) => paragraph?.characters === characters)
}
