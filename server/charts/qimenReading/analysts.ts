import { compose } from '@server/ai/compose'
import { doorReadings, starReadings } from '@server/charts/engines/palaceVerdicts'
import type { StemBranch } from '@/charts/calendar/stemsBranches'
import { readBoardJu } from '@/charts/qimen/qimenBoard'
import type { QimenPalaceCell } from '@/charts/qimen/qimenCells'
import { showStem } from '@/charts/qimen/qimenMarks'
import { nameDoor } from '@/charts/qimen/qimenTexts'
import { formatJu } from '@/charts/workbench/ju'
import {
  describeDirections,
  describePalace,
  describeTiming,
  listFlaws,
  relatePalaces,
  weighPalace,
} from './judgePalace'
import { findSign, findStem, readSentBoard, type SentBoard } from './sentBoard'
import { anyTopic, topics } from './topics'

/** Something that is read, and the palace where it stands. */
interface Witness {
  name: string
  cell: QimenPalaceCell
}

function callStem(sent: SentBoard, title: string, pillar: StemBranch, role: string): Witness {
  const stem = pillar.gan === '甲' ? `甲（遁于${showStem(pillar)}）` : pillar.gan
  return { name: `${title}${stem}为${role}`, cell: findStem(sent, pillar)! }
}

const callSigns = (sent: SentBoard, signs: [string, string][]): Witness[] =>
  signs.flatMap(([sign, role]) => {
    const cell = findSign(sent, sign)
    return cell ? { name: `${sign}为${role}`, cell } : []
  })

/** A palace is described once; who else stands in it points there. */
const listEvidence = (witnesses: Witness[]) =>
  witnesses.map((witness) => {
    const first = witnesses.find(({ cell }) => cell === witness.cell)!
    const text =
      first === witness ? describePalace(witness.cell) : `与${first.name.split('为')[0]}同宫，吉凶相连。`
    return `- **${witness.name}**：${text}`
  })

function describeLeaders({ board }: SentBoard): string {
  const door = nameDoor(board.zhiShiMen)
  const star = [`值符${board.zhiFu}`, starReadings[board.zhiFu]].filter(Boolean).join('，')
  return `- **${formatJu(readBoardJu(board))}**：${star}；${[`值使${door}`, doorReadings[door]].filter(Boolean).join('，')}。`
}

function readQuestion(board: unknown, question: string): string {
  const sent = readSentBoard(board)
  const topic = topics.find(({ words }) => words.test(question)) ?? anyTopic
  const asker = callStem(sent, '日干', sent.pillars.ri, '问事之人')
  const signs = [...callSigns(sent, topic.signs), callStem(sent, '时干', sent.pillars.shi, '事情的动向')]
  const matter = signs[0].cell
  const relation = relatePalaces(matter, asker.cell)
  const weight = weighPalace(matter) + weighPalace(asker.cell) / 2 + relation.weight
  const verdict = weight >= 1.5 ? '盘面顺多于阻' : weight > -1 ? '盘面顺阻参半' : '盘面阻多于顺'
  const [flaw] = listFlaws(matter)
  const subject = question
    ? `所问「${question.replace(/[\s*]+/g, ' ').slice(0, 60)}」`
    : '未写所问之事，就时干论'
  return compose(
    '## 结论',
    `${subject}：**${verdict}**。${relation.text}${flaw ? `；事宫${flaw.name}，${flaw.text}` : ''}。`,
    '## 依据',
    ...listEvidence([signs[0], asker, ...signs.slice(1)]),
    describeLeaders(sent),
    '## 方位与应期',
    `- **方位**：${describeDirections(sent.cells)}`,
    `- **应期**：${describeTiming(matter)}`,
    '## 怎么做',
    weight >= 1.5
      ? topic.advance
      : weight > -1
        ? `1、${topic.hold}\n2、条件齐了再进一步：${topic.advance}`
        : topic.hold,
  )
}

const sidesOfLife: [string, string][] = [
  ['开门', '事业'],
  ['生门', '财源'],
  ['六合', '婚姻'],
  ['天辅', '学业'],
]

function readDestiny(board: unknown): string {
  const sent = readSentBoard(board)
  const self = callStem(sent, '日干', sent.pillars.ri, '命主')
  const sides = callSigns(sent, sidesOfLife)
  const weigh = ({ cell }: Witness) => weighPalace(cell) + relatePalaces(cell, self.cell).weight
  const ranked = sides.toSorted((a, b) => weigh(b) - weigh(a)).map(({ name }) => name.split('为')[1])
  const period = sent.board.mingli?.daYun?.find(({ active }) => active)
  const periodCell = period && findStem(sent, period)
  return compose(
    '## 结论',
    `命主所临之宫${weighPalace(self.cell) > 0 ? '得力，凡事可以自己作主' : '助力不多，宜借人之力、稳步积累'}。`,
    ranked.length > 1 && `诸事之中，**${ranked[0]}**最为顺手，**${ranked.at(-1)}**要多下功夫。`,
    '## 依据',
    ...listEvidence([self, ...sides]),
    describeLeaders(sent),
    periodCell &&
      `## 眼下的大运\n${period.startYear}年起行${period.gan}${period.zhi}运，运干${describePalace(periodCell)}`,
    '## 方位',
    describeDirections(sent.cells),
  )
}

/** By the tool's id: what writes the reading of a board, in the little Markdown that the app draws. */
export const analysts: Record<string, (board: unknown, question: string) => string> = {
  'qimen-yang': readQuestion,
  'qimen-yang-mingli': readDestiny,
}
