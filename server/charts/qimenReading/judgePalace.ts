import { goodDoors } from '@server/charts/engines/palaceVerdicts'
import { readStemAtPalace } from '@server/charts/engines/stemPatterns'
import { clashOf, elementSteps } from '@/charts/calendar/stemsBranches'
import { palaceBranches, palaceDirections, palaceElements, palaceNames } from '@/charts/qimen/palaces'
import type { QimenPalaceCell } from '@/charts/qimen/qimenCells'
import { entersTomb, isPunished } from '@/charts/qimen/qimenMarks'

const badDoors = ['死门', '惊门', '伤门']
const goodCompany = ['天辅', '天禽', '天心', '天任', '值符', '太阴', '六合', '九地', '九天']

const spiritReadings: Partial<Record<string, string>> = {
  值符: '有贵人主持',
  腾蛇: '多虚惊反复',
  太阴: '有人暗中相助',
  六合: '利于说合',
  白虎: '防强硬冲突',
  勾陈: '事多牵延',
  太常: '宜循常例',
  玄武: '防欺瞒遗失',
  朱雀: '防口舌是非',
  九地: '宜稳守缓图',
  九天: '宜进取远行',
}

const flaws = [
  { key: 'kongWang', name: '逢空', text: '尚有未落实处' },
  { key: 'menPo', name: '门迫', text: '做起来不顺手' },
  { key: 'jiXing', name: '击刑', text: '易有争执损耗' },
  { key: 'ruMu', name: '入墓', text: '一时施展不开' },
] as const

export const listFlaws = (cell: QimenPalaceCell) => flaws.filter(({ key }) => cell[key])

/** Above 0 the palace helps what stands in it. */
export function weighPalace(cell: QimenPalaceCell): number {
  const door = Number(goodDoors.includes(cell.bamen)) - Number(badDoors.includes(cell.bamen))
  const company = [cell.jiuxing, cell.bashen].filter((name) => goodCompany.includes(name)).length
  return door + company - 0.5 - listFlaws(cell).length / 2
}

/** "落震3宫，见杜门、天辅、九地，宜稳守缓图。戊土在此，…" */
export function describePalace(cell: QimenPalaceCell): string {
  const { number, bamen, jiuxing, bashen, tianGan, maXing } = cell
  const company = [number !== 5 && bamen, jiuxing, bashen].filter(Boolean).join('、')
  const marks = [
    ...listFlaws(cell).map(({ name, text }) => `${name}，${text}`),
    ...(maXing ? ['临马星，动得快'] : []),
  ]
  const isStemMarked = entersTomb(tianGan, number) || isPunished(tianGan, number) // the marks say it
  return [
    `落${[palaceNames[number], `见${company}`, spiritReadings[bashen]].filter(Boolean).join('，')}。`,
    isStemMarked ? '' : readStemAtPalace(tianGan, number).text.replace(`临${palaceNames[number]}`, '在此'),
    marks.length ? `宫中${marks.join('；')}。` : '',
  ].join('')
}

/** By what the matter's palace is to the asker's: the same element, its parent, its master, its servant, its child. */
const relations = [
  { weight: 1, text: '两宫比和，人与事相投' },
  { weight: 1.5, text: '事宫生人宫，事来就人' },
  { weight: -1.5, text: '事宫克人宫，人受事的牵制' },
  { weight: 0.5, text: '人宫克事宫，主动在己，只是费力' },
  { weight: -0.5, text: '人宫生事宫，须先付出' },
]

export const relatePalaces = (matter: QimenPalaceCell, asker: QimenPalaceCell) =>
  matter === asker
    ? { weight: 1, text: '人与事同宫，事在眼前' }
    : relations[elementSteps(palaceElements[matter.number]!, palaceElements[asker.number]!)]

/** 应期: a void waits to be filled, a tomb to be opened, and all else for the branch of its palace. */
export function describeTiming(cell: QimenPalaceCell): string {
  const branches = palaceBranches[cell.number]!
  if (!branches.length) return '事在中宫，不偏一方，多应在四季之末的辰、戌、丑、未日。'
  const days = branches.join('、')
  if (cell.kongWang) return `事宫逢空，要等出空填实，留意${days}日。`
  if (cell.ruMu) return `事宫有墓，要等冲开，留意${clashOf(branches[0])}日。`
  return cell.maXing ? `事宫临马星，应期较快，留意最近的${days}日。` : `以事宫地支为期，留意${days}日。`
}

export function describeDirections(cells: QimenPalaceCell[]): string {
  const open = cells.filter(({ bamen, menPo, kongWang }) => goodDoors.includes(bamen) && !menPo && !kongWang)
  return open.length
    ? `${open.map(({ number, bamen }) => `${palaceDirections[number]}得${bamen}`).join('，')}，不迫不空，可以取用。`
    : '开、休、生三门或迫或空，此局不必强求方位。'
}
