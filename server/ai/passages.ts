import type { Target } from '@server/base/notify'
import { readCatalogue, toTarget } from '@server/catalogue/catalogue'
import { readQuestion, readTerms, tells } from './question'

/** One paragraph that an answer may quote, in simplified characters. Its target is what a card beside the answer opens. */
export interface Passage extends Partial<Target> {
  /** Where it stands, such as "论语 · 学而". */
  source: string
  text: string
  /** Words by which it is found too, and which are never quoted. */
  keywords?: string
}

/** Called for each question, so a source that reads files keeps what it has read. Gives only what the asker may read. */
type Source = (askerId: string | undefined) => Passage[] | Promise<Passage[]>

const sources = new Map<string, Source>()

/** An area whose texts can answer questions says so here. */
export function addSource(name: string, source: Source): void {
  sources.set(name, source)
}

/** A source whose area is not there has nothing to say. */
export async function readSources(names: string[], askerId?: string): Promise<Passage[]> {
  return (await Promise.all(names.map((name) => sources.get(name)?.(askerId) ?? []))).flat()
}

const isTag = (text: string) => /^\p{L}{1,6}$/u.test(text)

/** The first passage of a thing is the line that introduces it, and is found by its tags. */
export const readThings = (types?: string[]): Passage[][] =>
  readCatalogue(types).map(({ entry: { type, id, title, subtitle }, paragraphs }) => {
    const place = { ...toTarget(type, id), source: title }
    return [
      { ...place, text: subtitle || title, keywords: paragraphs.filter(isTag).join(' ') },
      ...paragraphs.filter((text) => !isTag(text)).map((text) => ({ ...place, text })),
    ]
  })

addSource('catalogue', () => readThings().flat())

const findTerms = (question: string): string[] => [
  ...new Set(readTerms(readQuestion(question.slice(0, 200).toLowerCase()).rest)),
]

/**
 * Whether most of the question's words stand in the passage, and not only one that they happen to share. Where a line stands,
 * only the line itself tells.
 */
export function coversQuestion(question: string, { source, text, keywords = '' }: Passage): boolean {
  const terms = findTerms(question)
  const countCharacters = (some: string[]) => new Set(some.join('')).size
  const shared = terms.filter((term) =>
    RegExp([...term].join('.?')).test(`${source}\n${text}\n${keywords}`.toLowerCase()),
  )
  const { kinds } = readQuestion(question)
  if (kinds.some((kind) => '时地数'.includes(kind) && !tells(kind, text))) return false
  const isLine = kinds.some((kind) => '源续'.includes(kind))
  const [found, asked] = [countCharacters(shared), countCharacters(terms)]
  return isLine ? asked > 0 && found === asked : found > asked / 2
}

/**
 * The passages that speak of the question, the best first: a rare term counts for more than a common one, and
 * the shorter passage wins a tie. One stray term of a long question is chance, unless the source is named by it;
 * so is what fits less than half as well as the best.
 */
export function findPassages<T extends Passage>(question: string, passages: T[], limit = 3): T[] {
  const terms = findTerms(question)
  const texts = passages.map(({ source, text, keywords = '' }) =>
    `${source}\n${text}\n${keywords}`.toLowerCase(),
  )
  const found = new Map<number, { score: number; terms: string[] }>()
  for (const term of terms) {
    const hits = [...texts.keys()].filter((index) => texts[index].includes(term))
    for (const index of hits) {
      const hit = found.get(index) ?? { score: 0, terms: [] }
      hit.score += Math.log(1 + texts.length / hits.length)
      hit.terms.push(term)
      found.set(index, hit)
    }
  }
  const isChance = ([term, ...more]: string[], { source }: T) =>
    !more.length && terms.length > (term.length > 1 ? 3 : 1) && !(term.length > 1 && source.includes(term))
  const ranked = [...found]
    .map(([index, hit]) => ({ ...hit, passage: passages[index] }))
    .filter(({ terms, passage }) => !isChance(terms, passage))
    .sort((one, other) => other.score - one.score || one.passage.text.length - other.passage.text.length)
  return ranked
    .filter(({ score }) => score > ranked[0].score / 2)
    .slice(0, limit)
    .map(({ passage }) => passage)
}
