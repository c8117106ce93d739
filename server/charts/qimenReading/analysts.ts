import { compose } from '@server/ai/compose'
import { type NinePalaces, subjectSigns } from '@server/charts/judgement/ninePalaces'
import { judgeQimen, readTiming } from '@server/charts/judgement/qimen'
import { counsel, lifeSubjects, readQuestion, subjectNames } from '@server/charts/judgement/subjects'
import { readSentBoard } from './sentBoard'

type Palace = ReturnType<NinePalaces['locate']>

const describePalace = ({ name, claims }: Palace) =>
  `落${name}。${claims.map((claim) => `${claim.join('，')}。`).join('')}`

const describeWay = ({ direction, palace, name }: Palace) =>
  `三吉门中，${direction}的${palace.men}落得最好（${name}）。`

function readHour(sent: unknown, matter: string): string {
  const { palaces } = readSentBoard(sent)
  const { subject } = readQuestion({ matter }, 'general')
  const { self, use, sign, meaning, isTogether, relation, verdict } = judgeQimen(palaces, subject)
  const [ground, outcome] = verdict.claim
  const asked = matter ? `所问「${matter.replace(/[\s*]+/g, ' ').slice(0, 60)}」` : '未写所问之事，就时干论'
  const [way] = palaces.luckyWays()
  return compose(
    '## 结论',
    `${asked}：**${outcome}**。${ground}。`,
    '## 依据',
    `- **${sign}为${meaning}**：${describePalace(use)}`,
    `- **日干${palaces.nameStem(palaces.pillars.ri)}为问事之人**：${isTogether ? `也在${self.name}。` : describePalace(self)}`,
    `- **人与事**：${relation.join('，')}。`,
    '## 方位与应期',
    `- **方位**：${describeWay(way)}`,
    `- **应期**：${readTiming(use, sign).join('，')}。`,
    '## 怎么做',
    `${counsel[subject][verdict.outlook]}。`,
  )
}

function readDestiny(sent: unknown): string {
  const { board, palaces } = readSentBoard(sent)
  const self = palaces.locateStem(palaces.pillars.ri)
  const sides = lifeSubjects.map((subject) => {
    const [sign] = subjectSigns[subject]
    return { name: subjectNames[subject], sign, palace: palaces.locate(sign) }
  })
  const period = board.mingli?.daYun?.find(({ active }) => active)
  const [way] = palaces.luckyWays()
  return compose(
    '## 结论',
    `命主落${self.name}，${self.gist.join('，')}。`,
    '## 依据',
    `- **命主**：${describePalace(self)}`,
    ...sides.map(({ name, sign, palace }) => `- **${name}看${sign}**：${describePalace(palace)}`),
    period &&
      `## 眼下的大运\n${period.startYear}年起行${period.gan}${period.zhi}运，运干${describePalace(palaces.locateStem(period))}`,
    '## 方位',
    describeWay(way),
  )
}

/** By the tool's id: what writes the reading of a board, in the little Markdown that the app draws. */
export const analysts: Record<string, (board: unknown, question: string) => string> = {
  'qimen-yang': readHour,
  'qimen-yang-mingli': readDestiny,
}
