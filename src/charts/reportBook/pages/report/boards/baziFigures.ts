import { fiveElements } from '@/charts/calendar/stemsBranches'
import type { ReportContent, ReportFacts } from '@/charts/reports/chartReport'
import type { BaziChartView, ChartViewPillar } from '@/charts/reports/chartViews'

/** Empty for the report of another tool. */
export const readBaziView = ({ metadata, chartView }: ReportContent): BaziChartView =>
  (metadata.paipanType === 'bazi' && (chartView as BaziChartView)) || {}

export const listPillars = (
  { pillars }: BaziChartView,
  { pillarItems = [] }: ReportFacts,
): ChartViewPillar[] =>
  pillars?.length ? pillars : pillarItems.map((pillar) => ({ ...pillar, isDay: pillar.label === '日' }))

/** The engine's weights where there are any, else the count of characters, of which four fill a bar. */
export function measureElements({ wuXingEnergy = [] }: BaziChartView, { wuXingCount }: ReportFacts) {
  const toBars = (rows: typeof wuXingEnergy, full: number) =>
    rows.map(({ name, value }) => ({ element: name, text: value, share: Math.min(1, value / full) }))
  if (wuXingEnergy.length)
    return {
      title: '五行能量',
      hint: '引擎加权值（含藏干与月令），非字面个数',
      bars: toBars(wuXingEnergy, Math.max(1, ...wuXingEnergy.map(({ value }) => value))),
    }
  return (
    wuXingCount && {
      title: '五行分布',
      hint: '按八字字面统计，满格为 4；藏干与月令力量见解读章节',
      bars: toBars(
        fiveElements.map((name) => ({ name, value: wuXingCount[name] ?? 0 })),
        4,
      ),
    }
  )
}

export const listFactTags = ({ geJu, yongShen, xiShen, jiShen, shenShaNames = [] }: ReportFacts) =>
  [
    { text: geJu },
    { text: yongShen && `用神 ${yongShen}`, isGood: true },
    { text: xiShen && `喜神 ${xiShen}`, isGood: true },
    { text: jiShen && `忌神 ${jiShen}` },
    ...shenShaNames.map((text) => ({ text })),
  ].filter(({ text }) => text)
