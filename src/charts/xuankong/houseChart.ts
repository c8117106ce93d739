import { flyStars, oppositeMountain, type StarPlate, twentyFourMountains } from './flyingStars'

// Each list has one entry for each of the 24 mountains.
export const mountainPalaces = [1, 1, 1, 8, 8, 8, 3, 3, 3, 4, 4, 4, 9, 9, 9, 2, 2, 2, 7, 7, 7, 6, 6, 6]
/** 替卦: the star that takes the centre in place of the mountain's own. */
const substituteStars = [2, 1, 1, 7, 7, 9, 1, 2, 2, 6, 6, 6, 7, 9, 9, 2, 2, 1, 9, 7, 7, 6, 6, 6]

/** 地元, 天元 or 人元 */
const trioPositionOf = (mountain: number) => mountain % 3

/** In the cardinal palaces the first mountain flies forward, in the corner palaces the other two. */
const fliesForward = (mountain: number) =>
  (mountainPalaces[mountain] % 2 === 1) === (trioPositionOf(mountain) === 0)

/** By where the period's own star has flown: first among the mountain stars, then among the facing stars. */
const patterns: Partial<Record<string, string>> = {
  坐向: '旺山旺向',
  向向: '双星会向',
  坐坐: '双星会坐',
  向坐: '上山下水',
}

export interface HouseChart {
  period: number
  sitting: string
  facing: string
  sittingPalace: number
  facingPalace: number
  yunPan: StarPlate
  shanPan: StarPlate
  xiangPan: StarPlate
  shanCenter: number
  shanForward: boolean
  xiangCenter: number
  xiangForward: boolean
  /** 旺山旺向, 双星会向, 双星会坐, 上山下水 or 平常格局 */
  geju: string
  gejuGood: boolean
}

/** The flying stars of a house, plain (下卦) or with substitute stars (替卦). */
export function computeHouseChart(period: number, sitting: number, substitutes: boolean): HouseChart {
  const facing = oppositeMountain(sitting)
  const [sittingPalace, facingPalace] = [mountainPalaces[sitting], mountainPalaces[facing]]
  const yunPan = flyStars(period, true)
  const shan = enterCentre(yunPan, sitting, substitutes)
  const xiang = enterCentre(yunPan, facing, substitutes)
  const shanPan = flyStars(shan.centre, shan.forward)
  const xiangPan = flyStars(xiang.centre, xiang.forward)
  const sideOf = (plate: StarPlate) =>
    ({ [sittingPalace]: '坐', [facingPalace]: '向' })[plate.indexOf(period)] ?? ''
  const geju = patterns[sideOf(shanPan) + sideOf(xiangPan)] ?? '平常格局'
  return {
    period,
    sitting: twentyFourMountains[sitting],
    facing: twentyFourMountains[facing],
    sittingPalace,
    facingPalace,
    yunPan,
    shanPan,
    xiangPan,
    shanCenter: shan.centre,
    shanForward: shan.forward,
    xiangCenter: xiang.centre,
    xiangForward: xiang.forward,
    geju,
    gejuGood: geju === '旺山旺向' || geju === '双星会向',
  }
}

/** The period star at the mountain stands for the mountain of the same rank in its home palace; 5 has no home. */
function enterCentre(yunPan: StarPlate, mountain: number, substitutes: boolean) {
  const star = yunPan[mountainPalaces[mountain]]
  const home = star === 5 ? mountain : mountainPalaces.indexOf(star) + trioPositionOf(mountain)
  return { centre: substitutes ? substituteStars[home] : star, forward: fliesForward(home) }
}

/** Neighbours that share a dragon spirit: pair j holds the mountains 2j and 2j + 1. */
export const doubleMountains = Array.from(
  { length: 12 },
  (_, i) => twentyFourMountains[2 * i] + twentyFourMountains[2 * i + 1],
)

const dragonStars = [
  ...['破军', '右弼', '武曲', '破军', '廉贞', '破军'],
  ...['文曲', '破军', '禄存', '破军', '贪狼', '左辅'],
]

export const goodDragonStars = ['贪狼', '武曲', '左辅', '右弼']

/** 排龙诀: the spirits at the double mountains, laid clockwise from the water mouth. */
export const layDragonStars = (waterMouth: number): string[] =>
  doubleMountains.map((_, i) => dragonStars[(i - Math.floor(waterMouth / 2) + 12) % 12])
