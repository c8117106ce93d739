import { chineseNumerals, sittingFacingLabel, twentyFourMountains } from './flyingStars'
import type { HouseChart } from './houseChart'
import type { XuankongParams } from './xuankongHistory'

export const namePeriod = (period: number) => `${chineseNumerals[period]}运`

export const nameWaterMouth = (mountain: number) => `水口在${twentyFourMountains[mountain]}`

export const nameChartKind = (ti: boolean) => (ti ? '替卦' : '下卦')

/** "八运 子山午向 下卦" */
export const nameChart = ({ period, sitting, ti }: XuankongParams) =>
  `${namePeriod(period)} ${sittingFacingLabel(sitting)} ${nameChartKind(ti)}`

const describeFlight = (centre: number, forward: boolean) =>
  `${chineseNumerals[centre]}入中${forward ? '顺' : '逆'}飞`

/** "山星四入中顺飞 · 向星三入中逆飞" */
export const describeFlights = (chart: HouseChart) =>
  `山星${describeFlight(chart.shanCenter, chart.shanForward)} · 向星${describeFlight(chart.xiangCenter, chart.xiangForward)}`

export const writeXuankongSummary = (chart: HouseChart, params: XuankongParams) => [
  `【玄空飞星】${params.customer && `${params.customer} · `}${nameChart(params)}`,
  `格局：${chart.geju} · ${nameWaterMouth(params.shuikou)}`,
  describeFlights(chart),
]
