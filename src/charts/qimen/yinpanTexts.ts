import { toTrueSolarClock } from '@/charts/calendar/fourPillars'
import { findMonthGeneral } from '@/charts/calendar/monthGenerals'
import { pillarKeys } from '@/charts/calendar/pillars'
import type { WallClock } from '@/charts/calendar/wallClock'
import type { PalaceReading } from '@/charts/workbench/board/palaceReading'
import { formatChartDay } from '@/charts/workbench/moment/momentTexts'
import { BrandConfig } from '@/core/config/brandConfig'
import { doorShortNames, hourChartLabel } from './names'
import { earlyHeavenPalaces, palaceBranches, palaceNames, palaceNumbers } from './palaces'
import { doorComboTexts, stemComboTexts, stemTexts } from './palaceTexts'
import type { BoardPalaceView, YinpanBoard } from './yinpanBoard'
import type { YinpanParams } from './yinpanParams'

export const getYinpanTitle = () => `${BrandConfig.nameShort}阴盘奇门`

type ChartClock = WallClock & Pick<YinpanParams, 'trueSolar' | 'lng'>

/** The moment that the chart stands for: by the Sun, when that was asked for. */
export const getChartInstant = (params: ChartClock): WallClock =>
  params.trueSolar ? toTrueSolarClock(params, params.lng) : params

/** "2024年03月05日 9时7分" */
export const formatDateLine = (moment: WallClock) =>
  `${formatChartDay(moment)} ${moment.hour}时${moment.minute}分`

/** "时盘·阳遁3局" */
export const summariseJu = ({ ju }: YinpanBoard) => `${hourChartLabel}·${ju.label}`

export const describeMonthGeneral = (params: ChartClock) =>
  `【月将${findMonthGeneral(getChartInstant(params))}】`

/** Year, month, day and hour: "丙午" and so on. */
export const listPillars = ({ sizhu }: YinpanBoard) =>
  pillarKeys.map((key) => sizhu[key].gan + sizhu[key].zhi)

/** The chart in words, for the clipboard. */
export const summariseYinpan = (chart: YinpanBoard, params: YinpanParams) => [
  `【${getYinpanTitle()}】`,
  `事项：${params.matter || '未填写'}`,
  formatDateLine(params),
  summariseJu(chart) + describeMonthGeneral(params),
  `四柱：${listPillars(chart).join(' ')}`,
]

export function readYinpanPalace(palace: number, { tianGan, diGan, bamen }: BoardPalaceView): PalaceReading {
  const name = palaceNames[palace] ?? ''
  const branches = palaceBranches[palace]?.join('，') || '无（中宫寄坤）'
  const door = doorShortNames[bamen]
  const explain = (texts: Partial<Record<string, string>>, ...labels: string[]) =>
    [...new Set(labels)].flatMap((label) => (texts[label] ? { label, text: texts[label] } : []))
  return {
    title: `${name} · 宫位详解`,
    notes: [
      {
        label: name,
        text: `先天宫为${earlyHeavenPalaces[palace]}宫。取数：${palaceNumbers[palace]}。地支：${branches}。`,
      },
      ...explain(stemComboTexts, `${tianGan}+${diGan}`),
      ...explain(doorComboTexts, `${door}+${tianGan}`, `${door}+开`),
      ...explain(stemTexts, tianGan, diGan),
    ],
  }
}
