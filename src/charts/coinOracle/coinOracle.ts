import { type HexagramLines, hexagramOfLines } from '@/charts/hexagrams/hexagrams'
import { hexagramTexts } from '@/charts/hexagrams/hexagramTexts'
import { palaceOfHexagram } from '@/charts/hexagrams/palaces'
import { type HexagramOracle, hexagramOracles } from './hexagramOracles'

export const oracleLevelLabels: Record<number, string> = {
  5: '上上卦',
  4: '上吉卦',
  3: '中平卦',
  2: '中下卦',
  1: '下下卦',
}

/** Every reading shows all six, in this order. */
export const oracleCategories = [
  { key: 'career', label: '事业' },
  { key: 'wealth', label: '求财' },
  { key: 'love', label: '婚恋' },
  { key: 'health', label: '健康' },
  { key: 'travel', label: '出行' },
  { key: 'decision', label: '决策' },
] as const

export interface OracleReading {
  name: string
  palace: string
  oracle: HexagramOracle
  judgment: string
  /** Its first 24 characters. */
  excerpt: string
  /** "困龙得水　上上卦" */
  titleLine: string
  /** Empty for the ink colour of the text. */
  titleColour: string
}

/** What the oracle pages show of six lines, the bottom line first. */
export function readOracle(lines: HexagramLines): OracleReading {
  const name = hexagramOfLines(lines)
  const oracle = hexagramOracles[name]
  const judgment = hexagramTexts[name]
  return {
    name,
    palace: palaceOfHexagram(name),
    oracle,
    judgment,
    excerpt: judgment.slice(0, 24),
    titleLine: `${oracle.title}\u3000${oracleLevelLabels[oracle.level]}`,
    titleColour: oracle.level > 3 ? '#1a7f4b' : oracle.level < 3 ? '#c2413b' : '',
  }
}
