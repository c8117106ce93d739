import { hexagramNamesByTrigrams, writeLines } from '@/charts/hexagrams/hexagrams'
import { drawCoinFaces, randomFrom } from '@/charts/hexagrams/randomDraws'
import { trigramByNumber } from '@/charts/hexagrams/trigrams'
import type { XiaochengtuMethodKey } from './methods'
import type { XiaochengtuParams } from './xiaochengtuChart'

const trigrams = trigramByNumber.slice(1)

/** What the pickers offer. The place of a choice in its list, from 1, is its number. */
export const upperChoices = trigrams.map((name) => `上${name}`)
export const lowerChoices = trigrams.map((name) => `下${name}`)
export const movingChoices = [1, 2, 3, 4, 5, 6].map((position) => `${position}爻动`)
/** Eight for each upper trigram. */
export const hexagramChoices = hexagramNamesByTrigrams.flat().filter(Boolean)

/** The entries of all methods; they stay while another one is chosen. */
export const createMethodForm = () => ({
  upper: upperChoices[0],
  lower: lowerChoices[0],
  moving: movingChoices[0],
  hexagram: hexagramChoices[0],
  numbers: ['', '', ''],
})

export const numberCounts: Partial<Record<XiaochengtuMethodKey, number>> = { number1: 2, number2: 3 }

/** What a method adds to a cast; undefined when a number is missing. Chance has its say here, once. */
export function readMethodFields(
  method: XiaochengtuMethodKey,
  form: ReturnType<typeof createMethodForm>,
): Partial<XiaochengtuParams> | undefined {
  const dong = movingChoices.indexOf(form.moving) + 1
  switch (method) {
    case 'manual':
      return { u: upperChoices.indexOf(form.upper) + 1, l: lowerChoices.indexOf(form.lower) + 1, dong }
    case 'guaming': {
      const index = hexagramChoices.indexOf(form.hexagram)
      return { u: Math.floor(index / 8) + 1, l: (index % 8) + 1, dong }
    }
    case 'number1':
    case 'number2': {
      const numbers = form.numbers.slice(0, numberCounts[method]).map(Number)
      const [n1, n2, n3] = numbers
      return numbers.every((number) => number >= 1) ? { n1, n2, n3 } : undefined
    }
    case 'yao':
      return { lines: writeLines(drawCoinFaces(6)), dong: randomFrom(6) }
    case 'auto':
      return { u: randomFrom(8), l: randomFrom(8), dong: randomFrom(6) }
    case 'time':
      return {}
  }
}
