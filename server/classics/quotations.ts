import { addSource, type Passage } from '@server/ai/passages'
import { classics } from '@server/catalogue/classics'
import { sortBooks, toBookTarget } from './books'
import { type Paragraph, readParagraphs } from './texts'

/** The whole library, the most read book first. */
export const readLibrary = () => readParagraphs(sortBooks(classics.records))

/** Every paragraph that holds these words, in either script and with any punctuation. */
export async function findQuotations(words: string): Promise<Paragraph[]> {
  const { simplify, dropPunctuation } = await import('./script')
  const wanted = dropPunctuation(simplify(words))
  return wanted ? (await readLibrary()).filter(({ characters }) => characters.includes(wanted)) : []
}

/**
 * Where a quotation stands; undefined when no book of the library has it. Its `source` names the place, and
 * `bookId`, `chapterId` and `position` open the reader there. `near` begins the source that is meant, such as "论语".
 */
export async function findQuotation(words: string, near = ''): Promise<Paragraph | undefined> {
  const found = await findQuotations(words)
  return found.find(({ source }) => source.startsWith(near)) ?? found[0]
}

export const toPassage = (paragraph: Paragraph): Paragraph & Passage => ({
  ...paragraph,
  ...toBookTarget(paragraph.bookId),
})

addSource('classics', async () => (await readLibrary()).map(toPassage))
