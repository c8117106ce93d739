import { hexagramNamesByTrigrams, linesOfTrigrams } from '@/charts/hexagrams/hexagrams'
import { hexagramTexts } from '@/charts/hexagrams/hexagramTexts'
import { findTiYong, tiyongVerdicts } from '@/charts/hexagrams/tiyong'
import { type LifePathInfo, lifePathNumbers } from './lifePathNumbers'
import { type EnergyWeights, magneticFieldStars, starByPair } from './magneticFields'

export interface StarHit {
  /** As it stands in the number, such as "90". */
  pair: string
  star: string
  /** One of its digits is 0. */
  weakened: boolean
}

const digitsOf = (text: string) => text.replace(/[^0-9]/g, '')
const sumOf = (digits: string) => [...digits].reduce((total, digit) => total + Number(digit), 0)

/** The stars of the neighbouring digits. A phone number of 11 digits is read from its second one on. */
export function mapNumberPairStars(text: string, isPhone = false): StarHit[] {
  const all = digitsOf(text)
  const digits = isPhone && all.length === 11 ? all.slice(1) : all
  const hits: StarHit[] = []
  for (let i = 0; i < digits.length - 1; i++) {
    const pair = digits.slice(i, i + 2)
    const weakened = pair.includes('0')
    // A zero takes on the digit beside it.
    const star = starByPair.get(weakened ? pair.replace('0', '').repeat(2) : pair)
    if (star) hits.push({ pair, star, weakened })
  }
  return hits
}

/** From 30 to 100 each; 50 when there is nothing to score. */
export function scoreNumberEnergy(hits: StarHit[]): EnergyWeights {
  const factorOf = ({ weakened }: StarHit) => (weakened ? 0.5 : 1)
  const most = hits.reduce((total, hit) => total + 3 * factorOf(hit), 0)
  const score = (name: keyof EnergyWeights) => {
    if (!most) return 50
    const sum = hits.reduce(
      (total, hit) => total + magneticFieldStars[hit.star].weights[name] * factorOf(hit),
      0,
    )
    return Math.round(Math.min(100, 30 + (sum * 180) / most))
  }
  return { wealth: score('wealth'), health: score('health'), noble: score('noble'), career: score('career') }
}

export interface TailDigitSummary {
  tail: string
  hits: StarHit[]
  summary: string
}

export function summarizeTailDigits(text: string): TailDigitSummary {
  const tail = text.slice(-4)
  const hits = mapNumberPairStars(tail)
  if (!hits.length) return { tail, hits, summary: '尾号组合以 0 与伏位为主，气场偏静，性格上倾向低调蓄力。' }
  const aliases = new Set(hits.map(({ star }) => magneticFieldStars[star].alias))
  const { trait } = magneticFieldStars[hits.at(-1)!.star]
  const summary = `尾号四位是与你日常接触最频繁的数字，主气场为${[...aliases].join('、')}。${trait}`
  return { tail, hits, summary }
}

export interface LifePathResult {
  /** 1 to 9, 11, 22 or 33. */
  master: number
  isMaster: boolean
  /** "1+9+9+0+0+5+2+0 = 26", "2+6 = 8" */
  steps: string[]
  info: LifePathInfo
}

/** Adds up the digits until one is left, or 11, 22 or 33. Undefined for no digits and for zeros only. */
export function computeLifePathNumber(text: string): LifePathResult | undefined {
  let digits = digitsOf(text)
  if (!sumOf(digits)) return undefined
  const steps: string[] = []
  let master: number
  do {
    master = sumOf(digits)
    steps.push(`${[...digits].join('+')} = ${master}`)
    digits = String(master)
  } while (master > 9 && ![11, 22, 33].includes(master))
  return { master, isMaster: master > 9, steps, info: lifePathNumbers[master] }
}

export interface NumberHexagram {
  upper: number
  lower: number
  /** 1 to 6 from the bottom. */
  moving: number
  name: string
  lines: boolean[]
  guaci?: string
  ti: string
  yong: string
  relation: string
  judge: { level: string; text: string }
  formula: string
}

/** The sums of the two halves of the digits give the trigrams, the whole the moving line. A sum of 0 counts as 1. */
export function castNumberHexagram(digits: string): NumberHexagram {
  const half = Math.floor(digits.length / 2)
  const [first, second] = [digits.slice(0, half), digits.slice(half)].map((part) => sumOf(part) || 1)
  const [upper, lower, moving] = [first % 8 || 8, second % 8 || 8, (first + second) % 6 || 6]
  const name = hexagramNamesByTrigrams[upper][lower]
  const { ti, yong, relation } = findTiYong(upper, lower, moving)
  return {
    upper,
    lower,
    moving,
    name,
    lines: linesOfTrigrams(upper, lower),
    guaci: hexagramTexts[name],
    ti,
    yong,
    relation,
    judge: tiyongVerdicts[relation],
    formula: `前段和${first}÷8 取余为上卦，后段和${second}÷8 取余为下卦，总和÷6 取余为动爻`,
  }
}

/** A verdict of body and use as advice: without the words that foretell. */
export const toAdvice = (verdict: string) =>
  verdict
    .replace(/主[有所谋]|主(?=耗)|主受制于人，?/g, '')
    .replace('防有祸患损失，宜守不宜进。', '宜稳扎稳打、谋定后动。')
