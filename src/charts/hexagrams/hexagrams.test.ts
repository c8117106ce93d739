import { expect, test } from 'vitest'
import {
  changeLines,
  hexagramNamesByTrigrams,
  hexagramOfLines,
  linesOfTrigrams,
  shortHexagramName,
} from './hexagrams'
import { hexagramTexts } from './hexagramTexts'
import { hexagramPalaces, palaceOfHexagram } from './palaces'
import { tiyongVerdicts, topicVerdicts } from './tiyong'
import { trigramByNumber } from './trigrams'

const natures = ['', '天', '泽', '火', '雷', '风', '水', '山', '地']
const numbers = [1, 2, 3, 4, 5, 6, 7, 8]
const names = hexagramNamesByTrigrams.flat().filter(Boolean)

test('every hexagram is named after its trigrams, and has its text and its palace', () => {
  expect(new Set(names).size).toBe(64)
  expect(new Set(Object.keys(hexagramTexts))).toEqual(new Set(names))
  expect(new Set(Object.values(hexagramPalaces).flat())).toEqual(new Set(names))
  for (const upper of numbers)
    for (const lower of numbers) {
      const name = hexagramOfLines(linesOfTrigrams(upper, lower))
      expect(name).toMatch(
        upper === lower ? `${trigramByNumber[upper]}为${natures[upper]}` : natures[upper] + natures[lower],
      )
      expect(hexagramTexts[name]).toMatch(new RegExp(`^${shortHexagramName(name)}：.+象曰：.+。$`))
    }
  expect(palaceOfHexagram('天为乾')).toBe('')
})

test('a palace turns the lines of its trigram over from the bottom, then comes back', () => {
  const turned = [[], [1], [1, 2], [1, 2, 3], [1, 2, 3, 4], [1, 2, 3, 4, 5], [1, 2, 3, 5], [5]]
  for (const [palace, members] of Object.entries(hexagramPalaces)) {
    const number = trigramByNumber.indexOf(palace)
    const doubled = linesOfTrigrams(number, number)
    expect(turned.map((lines) => hexagramOfLines(changeLines(doubled, lines)))).toEqual(members)
  }
})

test('every topic has a verdict for every relation', () => {
  for (const verdicts of Object.values(topicVerdicts))
    expect(Object.keys(verdicts)).toEqual(Object.keys(tiyongVerdicts))
})
