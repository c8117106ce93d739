import type { HexagramLines } from '@/charts/hexagrams/hexagrams'

// Three coins make a line: a back counts 3 and an inscribed side 2. Odd sums are yang, and 6 and 9 move.

export const lineKinds: Record<number, string> = { 6: '老阴', 7: '少阳', 8: '少阴', 9: '老阳' }

export const isYang = (value: number) => value % 2 === 1
export const isMoving = (value: number) => value === 6 || value === 9

export const tossThreeCoins = () =>
  6 + [Math.random(), Math.random(), Math.random()].filter((draw) => draw < 0.5).length

/** The three coins that make this value, true for the inscribed side. */
export const facesOf = (value: number) => [0, 1, 2].map((coin) => coin >= value - 6)

/** The values of lines that were set by hand. */
export const valuesOfLines = (lines: HexagramLines, moving: number[]) =>
  lines.map((yang, index) => (moving.includes(index + 1) ? (yang ? 9 : 6) : yang ? 7 : 8))
