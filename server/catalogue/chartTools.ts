import { keep } from '@server/base/records'

/** Chart tools as the feeds recommend them. */
export interface CatalogueChartTool {
  id: string
  title: string
  hint: string
}

const firstId = 8001

const rows: [title: string, hint: string][] = [
  ['八字排盘', '四柱、大运、流年，一张盘看清来路'],
  ['六爻起卦', '三枚铜钱，一件心事，六次便好'],
  ['奇门遁甲', '九宫八门，问一问此刻宜进宜守'],
  ['今日黄历', '宜忌、节气与干支，出门前看一眼'],
]

export const chartTools = keep((): CatalogueChartTool[] =>
  rows.map(([title, hint], index) => ({ id: String(firstId + index), title, hint })),
)
