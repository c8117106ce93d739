import {
  clashOf,
  combinationOf,
  earthlyBranches,
  elementOf,
  elementSteps,
  harmOf,
  heavenlyStems,
} from '@/charts/calendar/stemsBranches'

/** What two characters are to each other, whichever comes first. */
export interface Bond {
  name: string
  /** From -20 to 20. */
  weight: number
  meaning: string
}

const branchBonds: Record<string, Bond> = {
  六合: { name: '六合', weight: 20, meaning: '彼此牵系，愿意迁就，同处自安' },
  三合: { name: '三合', weight: 16, meaning: '志趣相投，遇事能结为一体' },
  同气: { name: '同气', weight: 6, meaning: '习性相近，知己亦易固执己见' },
  相冲: { name: '相冲', weight: -20, meaning: '节奏相反，聚则多动，宜留余地' },
  相害: { name: '相害', weight: -14, meaning: '无心之言易成芥蒂，宜当面说开' },
  相刑: { name: '相刑', weight: -10, meaning: '求全责备，宜少计较对错' },
  平和: { name: '平和', weight: 0, meaning: '无合无冲，情分由日常经营而来' },
}

/** Those that neither clash, combine nor harm as well. */
const punishments = ['子卯', '丑戌', '戌未']

export function bindBranches(a: string, b: string): Bond {
  if (combinationOf(a) === b) return branchBonds.六合
  if (clashOf(a) === b) return branchBonds.相冲
  if (a === b) return branchBonds.同气
  if ((earthlyBranches.indexOf(a) - earthlyBranches.indexOf(b)) % 4 === 0) return branchBonds.三合
  if (harmOf(a) === b) return branchBonds.相害
  if (punishments.some((pair) => pair.includes(a) && pair.includes(b))) return branchBonds.相刑
  return branchBonds.平和
}

const stemBonds: Record<string, Bond> = {
  相合: { name: '相合', weight: 20, meaning: '一见如故，刚柔相济' },
  相生: { name: '相生', weight: 12, meaning: '一方滋养、一方承受，来往有情' },
  比和: { name: '比和', weight: 5, meaning: '性情相类，平起平坐' },
  相克: { name: '相克', weight: -10, meaning: '主见不同，一方易觉受制' },
}

export function bindStems(a: string, b: string): Bond {
  if (Math.abs(heavenlyStems.indexOf(a) - heavenlyStems.indexOf(b)) === 5) return stemBonds.相合
  return bindElements(elementOf(a), elementOf(b))
}

export const bindElements = (a: string, b: string) =>
  [stemBonds.比和, stemBonds.相生, stemBonds.相克, stemBonds.相克, stemBonds.相生][elementSteps(a, b)]
