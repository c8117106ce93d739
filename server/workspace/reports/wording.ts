import { compose } from '@server/ai/compose'
import { findTerms } from '@server/charts/reports/glossary'

/** The terms of the craft in a text. A report without a chart, and one of a pair, speak as the bazi does. */
export const findCraftTerms = (text: string, toolKey = 'bazi') =>
  findTerms(toolKey === 'hepan' ? 'bazi' : toolKey, text)

const fullWidth: Record<string, string> = { ',': '，', ';': '；', ':': '：', '?': '？', '!': '！' }

const toSentence = (note: string) =>
  note
    .replace(/^(?:[-*·•]|\d+[、)）]|\d+\.(?!\d))\s*/, '')
    .replace(/(?<=\p{sc=Han})\s*([,;:?!])\s*/gu, (_, mark) => fullWidth[mark])
    .replace(/(?<=\p{sc=Han})\s+(?=\p{sc=Han})/gu, '，')
    .replace(/[，；、.]*$/, '')
    .replace(/[^。！？”」…：]$/, '$&。')

/** Jottings as running text: they become sentences, and what was a paragraph stays one. No judgement is added. */
export const polish = (notes: string): string =>
  compose(
    ...notes.split(/\n\s*\n|(?<=[。！？”])\n/).map((block) =>
      block
        .split('\n')
        .map((line) => toSentence(line.trim()))
        .join(''),
    ),
  )

const spokenWords: [RegExp, string][] = [
  [/(?<![因如由从彼])此[造命](?![宫度盘局格])|(?<!迷)你(?!们)/g, '您'],
  [/原局/g, '您的八字里'],
  [/(?<![命罗排星本此天地两])盘上/g, '您的盘里'],
  [/(?<![必无不])须(?![臾知眉])/g, '需要'],
]

/** The chapters as one says them to a client: a term is explained below the chapter that first uses it. */
export function addressClient(bodies: string[], toolKey?: string): string[] {
  const heading = '说得白一些：'
  const explained = new Set<string>()
  return bodies.map((body) => {
    const [own] = body.split(`\n${heading}`)
    const text = spokenWords.reduce((said, [word, spoken]) => said.replace(word, spoken), own)
    const terms = findCraftTerms(text, toolKey)
      .filter(({ term }) => !explained.has(term))
      .slice(0, 3)
    for (const { term } of terms) explained.add(term)
    return compose(
      text,
      terms.length > 0 && heading + terms.map(({ term, brief }) => `“${term}”指${brief}`).join(''),
    )
  })
}
