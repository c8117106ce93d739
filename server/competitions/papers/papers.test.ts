import { findQuotations } from '@server/classics/quotations'
import { expect, test } from 'vitest'
import { bazi, liuyao, stemsAndBranches } from './charts'
import * as classics from './classics'

test('every quotation, with its gap filled, stands in the chapter that its question names', async () => {
  const astray: string[] = []
  for (const { stem, analysis, answer, source } of Object.values(classics).flat()) {
    const text = stem.replace('＿＿', answer.text ?? '') + analysis
    for (const [, words] of text.matchAll(/“(.+?)”/g)) {
      const places = (await findQuotations(words)).map((paragraph) => paragraph.source)
      if (!places.some((place) => source.split(' · ').every((name) => place.includes(name))))
        astray.push(`${words} (${source}): ${places.slice(0, 2).join()}`)
    }
  }
  expect(astray).toEqual([])
})

test.each([
  ['bazi', bazi, '癸卯 丙寅 壬午 正官 食神 丙戊甲 亥 长生 亥戌 天河水'],
  ['stemsAndBranches', stemsAndBranches, '甲戌 辛亥 甲丑 戌 戌未辰'],
  ['liuyao', liuyao, '乾 三爻 甲子水 父母 游魂卦 上爻 妻财 坎 天地否天山遁风地观 戌'],
] as const)('the engines cast the answers that the explanations of %s argue for', (_, paper, expected) => {
  const answers = paper.map(({ options = [], answer: { text, correctKey, correctKeys = [correctKey] } }) => {
    const right = options.filter(({ key }) => correctKeys.includes(key)).map((option) => option.text)
    return text ?? right.sort().join('')
  })
  expect(answers.join(' ')).toBe(expected)
})
