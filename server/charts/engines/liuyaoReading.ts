import type { FourPillars } from '@/charts/calendar/fourPillars'
import {
  clashOf,
  combinationOf,
  elementOf,
  elementSteps,
  getMonthState,
} from '@/charts/calendar/stemsBranches'
import { lineNames } from '@/charts/hexagrams/hexagrams'
import type { LabelledText } from '@/charts/liuyao/liuyaoChart'
import { bondOfHexagram, type NajiaHexagram, type NajiaLine } from './najia'

export interface LineState {
  /** Above 0 the line can carry the matter. */
  strength: number
  isVoid: boolean
  text: string
}

const seasonWeights: Record<string, number> = { 旺: 2, 相: 1, 休: -1, 囚: -1, 死: -2 }
const dayWeights = [2, 2, -2, 0, -1]
const dayEffects = ['日辰扶之', '日辰生之', '日辰克之', '', '泄气于日辰']

/** Weighs a line by the month (月令), the day (日辰) and, when it moves, by what it turns into. */
export function weighLine(line: NajiaLine, { month, day }: FourPillars, turned?: NajiaLine): LineState {
  const state = getMonthState(month.zhi, line.element)
  const fromDay = elementSteps(elementOf(day.zhi), line.element)
  const isVoid = day.kong.includes(line.zhi)
  const season = seasonWeights[state]
  const isMonth = line.zhi === month.zhi
  const isDay = line.zhi === day.zhi
  let strength = season + dayWeights[fromDay] + Number(isMonth) + Number(isDay)
  const notes = [
    `${line.relative}${line.zhi}${line.element}，${isMonth ? '临月建' : `月令${state}`}`,
    isDay ? '临日辰' : dayEffects[fromDay],
  ]

  if (clashOf(line.zhi) === month.zhi) {
    notes.push('逢月破')
    strength -= 2
  }
  if (clashOf(line.zhi) === day.zhi && !turned) {
    notes.push(season > 0 ? '日冲暗动' : '逢日破')
    if (season < 0) strength -= 2
  }
  if (combinationOf(line.zhi) === day.zhi) notes.push('与日辰相合')
  if (isVoid) notes.push('旬空，待出空填实')
  if (turned) {
    const change = describeChange(line, turned, day.kong)
    notes.push(`动化${turned.zhi}${turned.element}${change.text}`)
    strength += change.weight
  }
  return { strength, isVoid, text: notes.filter(Boolean).join('，') }
}

/** 化进, 化退, 回头生 and 回头克, then 化空. */
function describeChange(line: NajiaLine, turned: NajiaLine, voidBranches: string[]) {
  const advances = ['寅卯', '巳午', '申酉', '亥子', '丑辰', '辰未', '未戌', '戌丑']
  const isTurnedVoid = voidBranches.includes(turned.zhi)
  const back = elementSteps(turned.element, line.element)
  if (advances.includes(line.zhi + turned.zhi)) return { text: '，为化进', weight: 1 }
  if (advances.includes(turned.zhi + line.zhi)) return { text: '，为化退', weight: -1 }
  if (back === 1) return { text: `，回头生${isTurnedVoid ? '而化空' : ''}`, weight: isTurnedVoid ? 0 : 2 }
  if (back === 2) return { text: `，回头克${isTurnedVoid ? '而化空' : ''}`, weight: isTurnedVoid ? 0 : -2 }
  return { text: isTurnedVoid ? '，化空' : '', weight: 0 }
}

const bondsOfSelf = [
  '世应比和，彼此同心',
  '世生应，我有求于人',
  '世克应，主动在我',
  '应克世，受制于人',
  '应生世，得人相助',
]

export function collectNotes(
  { name, lines, shi, ying, step }: NajiaHexagram,
  states: LineState[],
  moving: number[],
  hidden: (NajiaLine | undefined)[],
  { month, day }: FourPillars,
): LabelledText[] {
  const [self, other] = [lines[shi - 1], lines[ying - 1]]
  const voidLines = lineNames.filter((_, i) => states[i].isVoid)
  const hiddenNames = hidden.flatMap((line, i) =>
    line ? [`${line.relative}${line.zhi}${line.element}伏于${lineNames[i]}之下`] : [],
  )
  const bond = bondOfHexagram(name)
  return [
    {
      label: '世应',
      text: `世在${lineNames[shi - 1]}持${self.relative}，应在${lineNames[ying - 1]}临${other.relative}；${bondsOfSelf[elementSteps(self.element, other.element)]}。`,
    },
    {
      label: '月日',
      text: `月建${month.zhi}${elementOf(month.zhi)}，日辰${day.zhi}${elementOf(day.zhi)}，旬空${day.kong.join('')}。`,
    },
    {
      label: '动静',
      text: moving.length
        ? `${moving.map((n) => lineNames[n - 1]).join('、')}发动，以动爻论事之变化。`
        : '六爻安静，以世应与用神旺衰论事。',
    },
    ...(bond
      ? [{ label: bond, text: bond === '六冲' ? '六冲主散、主速，事难久聚。' : '六合主聚、主缓，事多和合。' }]
      : []),
    ...(step === 6 ? [{ label: '游魂', text: '游魂卦主心神不定，事多反复。' }] : []),
    ...(step === 7 ? [{ label: '归魂', text: '归魂卦主回归安守，行人将返。' }] : []),
    ...(voidLines.length ? [{ label: '旬空', text: `${voidLines.join('、')}落空，其事未实。` }] : []),
    ...(hiddenNames.length ? [{ label: '伏神', text: `${hiddenNames.join('；')}。` }] : []),
  ]
}

export function summarise(
  { lines, shi }: NajiaHexagram,
  states: LineState[],
  moving: number[],
): LabelledText {
  const self = states[shi - 1]
  const attackers = moving.filter((n) => elementSteps(lines[n - 1].element, lines[shi - 1].element) === 2)
  const helpers = moving.filter((n) => elementSteps(lines[n - 1].element, lines[shi - 1].element) === 1)
  const base =
    self.strength > 0 ? '世爻有气，自身能担其事，宜主动谋为' : '世爻乏力，自身力有未逮，宜守待时、借力而行'
  const help = helpers.length ? `；${helpers.map((n) => lineNames[n - 1]).join('、')}动来相生，有人暗助` : ''
  const harm = attackers.length
    ? `；${attackers.map((n) => lineNames[n - 1]).join('、')}动来相克，须防阻碍`
    : ''
  return { label: '总断', text: `${base}${help}${harm}${self.isVoid ? '；世爻旬空，心意未决' : ''}。` }
}

const matters = {
  父母: '文书、考试、房屋、长辈',
  官鬼: '功名、职事、女问婚姻',
  妻财: '求财、买卖、男问婚姻',
  子孙: '子女、医药、解忧',
  兄弟: '同辈、合作、竞争',
}

/** The matter is not known here, so each relative is read for the matters that it stands for. */
export function readRelatives(
  { lines }: NajiaHexagram,
  states: LineState[],
  hidden: (NajiaLine | undefined)[],
): LabelledText[] {
  return Object.entries(matters).map(([relative, matter]) => {
    const shown = states.filter((_, i) => lines[i].relative === relative)
    const label = `${relative}（${matter}）`
    if (!shown.length) {
      const place = hidden.findIndex((line) => line?.relative === relative)
      return { label, text: `不上卦，伏于${lineNames[place]}之下，其事隐而未显，待值日出现。` }
    }
    const best = shown.reduce((one, other) => (other.strength > one.strength ? other : one))
    const verdict =
      best.strength > 0 ? (best.isVoid ? '有气而空，出空可成' : '有气，所问可期') : '气弱，所问费力'
    return { label, text: `${best.text}；${verdict}。` }
  })
}
