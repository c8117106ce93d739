import { seededRandom } from '@server/base/seededRandom'
import type { Answer, PaperQuestion } from '@/competitions/paper'

/** A question with all that is kept from the contestants until they have handed in. */
export interface Question extends Omit<PaperQuestion, 'id' | 'score'> {
  answer: Answer
  analysis: string
  source: string
  /** Of a written work: what the reviewer looks for, each with the words that show it. */
  points?: Record<string, RegExp>
}

type Grounds = [analysis: string, source: string]

/** The right options do not always get the same keys. */
function layOut(stem: string, right: string[], wrong: string[]) {
  const draw = seededRandom(stem)
  const texts = [...right, ...wrong]
  const options = [...'ABCDE'.slice(0, texts.length)].map((key) => ({
    key,
    text: texts.splice(draw(texts.length) - 1, 1)[0],
  }))
  return { options, keys: options.filter(({ text }) => right.includes(text)).map(({ key }) => key) }
}

export function single(
  stem: string,
  right: string,
  wrong: string[],
  ...[analysis, source]: Grounds
): Question {
  const { options, keys } = layOut(stem, [right], wrong)
  return { type: 'SINGLE_CHOICE', stem, options, answer: { correctKey: keys[0] }, analysis, source }
}

export function several(
  stem: string,
  right: string[],
  wrong: string[],
  ...[analysis, source]: Grounds
): Question {
  const { options, keys } = layOut(stem, right, wrong)
  return { type: 'MULTI_CHOICE', stem, options, answer: { correctKeys: keys }, analysis, source }
}

/** The stem has a gap, "＿＿". */
export const gap = (stem: string, text: string, ...[analysis, source]: Grounds): Question => ({
  type: 'FILL_IN',
  stem,
  answer: { text },
  analysis,
  source,
})

export const essay = (
  type: 'ESSAY' | 'CASE_ANALYSIS',
  stem: string,
  points: Record<string, RegExp>,
  ...[analysis, source]: Grounds
): Question => ({
  type,
  stem,
  points,
  answer: { answer: Object.keys(points) },
  analysis,
  source,
})
