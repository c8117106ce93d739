import { compose } from '@server/ai/compose'
import { readLibrary } from '@server/classics/quotations'
import {
  hexagramNamesByTrigrams,
  hexagramOfLines,
  linesOfTrigrams,
  oppositeLines,
  reversedLines,
  shortHexagramName,
} from '@/charts/hexagrams/hexagrams'
import { trigramByNumber } from '@/charts/hexagrams/trigrams'

const hexagrams = hexagramNamesByTrigrams
  .flatMap((row, upper) => row.map((name, lower) => ({ name, short: shortHexagramName(name), upper, lower })))
  .filter(({ name }) => name)
  .sort((one, other) => other.short.length - one.short.length)

/** The build and the words of the hexagram that the question names, as "谦卦" or "地山谦". */
export async function explainHexagram(question: string): Promise<string | undefined> {
  const found = hexagrams.find(
    ({ name, short }) => question.includes(name) || question.includes(`${short}卦`),
  )
  if (!found) return undefined
  const { name, short, upper, lower } = found
  const lines = linesOfTrigrams(upper, lower)
  const yang = lines.filter(Boolean).length
  const turned = hexagramOfLines(reversedLines(lines))
  const [judgment, image, ...lineTexts] = (await readLibrary())
    .filter(({ source }) => source.startsWith('周易') && source.endsWith(name))
    .map(({ text }) => `「${text}」`)
  return compose(
    `${short}卦（${name}）下${trigramByNumber[lower]}上${trigramByNumber[upper]}，六爻之中阳爻${yang}、阴爻${6 - yang}，从下往上读。`,
    `卦辞总说一卦：${judgment}`,
    `大象从两象里取一个做人的道理：${image}`,
    `六爻全变是${hexagramOfLines(oppositeLines(lines))}，${turned === name ? '倒过来看仍是它自己' : `倒过来看是${turned}`}，可以对照着读。`,
    '六条爻辞是同一件事的六个阶段：',
    ...lineTexts,
  )
}
