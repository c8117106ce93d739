import type { QizhengChart, QizhengPoint } from './qizhengChart'

/** "恩水 用火 仇土 难金", by the mansion of the life point. */
export const describeRoles = ({ en, yong, chou, nan }: Record<'en' | 'yong' | 'chou' | 'nan', string>) =>
  `恩${en} 用${yong} 仇${chou} 难${nan}`

/** "午12.34" */
export const describeInPalace = ({ zhi, palaceDeg }: QizhengPoint) => zhi + palaceDeg.toFixed(2)

/** "柳3.21" */
export const describeInMansion = ({ mansion, mansionDeg }: QizhengPoint) => mansion + mansionDeg.toFixed(2)

/** "男命 · 属猴 · 昼生" */
export const describeOwner = ({ meta }: QizhengChart) =>
  `${meta.gender}命 · 属${meta.zodiac} · ${meta.dayNight}`

export const nameBuild = ({ meta }: QizhengChart) => (meta.gender === '男' ? '乾造' : '坤造')

export const summarizeForHistory = ({ ming, enYongChouNan: { en, yong } }: QizhengChart) =>
  `立命${ming.zhi}宫${ming.mansion}宿 · 恩${en}用${yong}`

export const summarizeForWorkspace = ({ mingGong, shenGong }: QizhengChart) =>
  [mingGong && `命宫${mingGong}`, shenGong && `身宫${shenGong}`].filter(Boolean).join(' · ')

/** The chart in words, to be copied. */
export function writeChart(chart: QizhengChart, name: string): string {
  const { meta, ming, shen } = chart
  const locate = ({ zhi, mansion, mansionDeg }: QizhengPoint) =>
    `${zhi}宫 ${mansion}宿${mansionDeg.toFixed(2)}°`
  return [
    `【七政四余 · ${name}】`,
    describeOwner(chart),
    `${meta.solarText}　${meta.lunarText}`,
    `四柱：${meta.ganzhi.join(' ')}`,
    `立命 ${locate(ming)}`,
    `安身 ${locate(shen)}`,
    describeRoles(chart.enYongChouNan),
  ].join('\n')
}
