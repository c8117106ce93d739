import { taiyiPalaceNames, taiyiPalaceNumbers, taiyiPalaceSpirits } from './palaces'
import type { TaiyiChart } from './taiyiChart'

export interface TaiyiStar {
  label: string
  /** Only 太乙 and the two eyes have one. */
  tone?: string
}

export const leadingStars = {
  taiyi: { label: '太乙', tone: 'success' },
  wenchang: { label: '文昌', tone: 'warning' },
  shiji: { label: '始击', tone: 'danger' },
}

export function findTaiyiStars(chart: TaiyiChart, number: number): TaiyiStar[] {
  const stars: [palace: number, star: TaiyiStar][] = [
    [chart.taiyiPalace, leadingStars.taiyi],
    [chart.wenchang.palace, leadingStars.wenchang],
    [chart.shiji.palace, leadingStars.shiji],
    [chart.zhuDaJiang, { label: '主大' }],
    [chart.zhuCanJiang, { label: '主参' }],
    [chart.keDaJiang, { label: '客大' }],
    [chart.keCanJiang, { label: '客参' }],
    [chart.wuFu, { label: '五福' }],
  ]
  return stars.filter(([palace]) => palace === number).map(([, star]) => star)
}

/** The frame of five by five, north at the top. */
const rows = ['乾亥子丑艮', '戌···寅', '酉···卯', '申···辰', '坤未午巳巽']

/** Branches and corners share their numbers: the stars of a number stand in the middle of a side, or in the corner. */
export const layTaiyiBoard = (chart: TaiyiChart) =>
  taiyiPalaceNames.map((name, index) => {
    const number = taiyiPalaceNumbers[index]
    const row = rows.findIndex((names) => names.includes(name))
    return {
      name,
      spirit: taiyiPalaceSpirits[index],
      numberName: `${'一二三四五六七八九'[number - 1]}宫`,
      gridArea: `${row + 1} / ${rows[row].indexOf(name) + 1}`,
      isCorner: index % 4 === 2,
      stars: index % 2 ? [] : findTaiyiStars(chart, number),
    }
  })
