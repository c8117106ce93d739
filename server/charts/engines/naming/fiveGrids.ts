import { elementSteps } from '@/charts/calendar/stemsBranches'
import { hexagramOracles } from '@/charts/coinOracle/hexagramOracles'
import type { FiveGridEntry, FiveGrids, NameDetail } from '@/charts/naming/nameDetail'
import { elementOfNumber, readStrokeNumber } from './strokeNumbers'

/** 五格 from the strokes of the characters; a name of one character, family or given, counts one more. */
export function computeGrids(family: number[], given: number[]): FiveGrids {
  const sum = (counts: number[]) => counts.reduce((total, count) => total + count, 0)
  const total = sum(family) + sum(given)
  const outer = (family.length > 1 ? family[0] : 1) + (given.length > 1 ? given.at(-1)! : 1)
  return {
    tianGe: describeGrid(family.length > 1 ? sum(family) : family[0] + 1),
    renGe: describeGrid(family.at(-1)! + given[0]),
    diGe: describeGrid(given.length > 1 ? sum(given) : given[0] + 1),
    waiGe: describeGrid(outer),
    zongGe: describeGrid(total),
  }
}

const oracleLucks = ['', '凶', '不吉', '平', '吉', '大吉']
const hexagramNames = Object.keys(hexagramOracles)

const grids: FiveGridEntry[] = []

const describeGrid = (value: number): FiveGridEntry => {
  grids[value] ??= makeGrid(value)
  return grids[value]
}

function makeGrid(value: number): FiveGridEntry {
  const { luck, name, judgment } = readStrokeNumber(value)
  const hexagram = hexagramNames[(value - 1) % 64]
  const { duanyue, level } = hexagramOracles[hexagram]
  return {
    value,
    wuxing: elementOfNumber(value),
    luck,
    judgment: `${name}，${judgment}`,
    gua: { name: hexagram, note: duanyue, luck: oracleLucks[level] },
  }
}

/** By `elementSteps` from the person's element to the other one. */
const bonds = [
  { luck: '吉', weight: 2, text: '比和相助，根基稳当' },
  { luck: '半吉', weight: 1, text: '我生于彼，付出较多' },
  { luck: '半吉', weight: 1, text: '我克于彼，须费气力' },
  { luck: '凶', weight: 0, text: '受其所克，易有阻碍' },
  { luck: '大吉', weight: 3, text: '得其所生，多有助力' },
]

/** 三才: how the person stands between heaven and earth. */
export function judgeThreePowers({ tianGe, renGe, diGe, waiGe }: FiveGrids) {
  const person = renGe.wuxing
  const bondWith = ({ wuxing }: FiveGridEntry) => bonds[elementSteps(person, wuxing)]
  const weight = bondWith(tianGe).weight + bondWith(diGe).weight
  const sancai = tianGe.wuxing + person + diGe.wuxing
  const sancaiLuck = weight >= 5 ? '大吉' : weight >= 4 ? '吉' : weight >= 2 ? '半吉' : '凶'
  const fortunes = [
    ['成功运', '天格', tianGe, '关乎事业进取与长上缘分'],
    ['基础运', '地格', diGe, '关乎家庭根基与早年境遇'],
    ['社交运', '外格', waiGe, '关乎人际往来与外来助力'],
  ] as const
  return {
    sancai,
    sancaiLuck,
    sancaiNote: `人格属${person}，天格属${tianGe.wuxing}，${bondWith(tianGe).text}；地格属${diGe.wuxing}，${bondWith(diGe).text}。`,
    sancaiFortunes: fortunes.map(
      ([label, gridName, grid, scope]): NameDetail['sancaiWuge']['sancaiFortunes'][0] => ({
        label,
        text: `人格${person}与${gridName}${grid.wuxing}，${bondWith(grid).text}，${scope}。`,
        luck: bondWith(grid).luck,
      }),
    ),
  }
}
