import { Refusal } from '@server/base/answers'
import { readText } from '@server/base/readBody'
import { type AspectTexts, caseAspects } from '@/charts/cases/baziCase'

/** The aspects that something is said of. */
export function readAspects(sent: unknown): AspectTexts {
  const texts: AspectTexts = {}
  for (const { key, label } of caseAspects) {
    const text = readText(Object(sent)[key])
    if (text.length > 500) throw new Refusal(`${label}最多 500 字`)
    if (text) texts[key] = text
  }
  return texts
}
