import type { Verdict } from '@/charts/qimen/verdict'

/** One text for each of the four pillars. */
export interface PillarTexts {
  year: string
  month: string
  day: string
  time: string
}

export interface FeigongPalace {
  /** "坎1宫" */
  name: string
  xiantianGua: string
  quShu: string[]
  zhis: string[]
  fangwei: string
  /** The palace holds the day's void. */
  kongWang: boolean
  gan: string
  men: string
  /** The stem over the palace; `ji` is 吉, 凶 or 平. */
  geju: { name: string; ji: string; text: string }
  huangdao: string[]
  jianchu: string[]
}

/** The answer of the chart engine for a cast of the flying palaces. */
export interface FeigongChart {
  /** The branch on which 青龙 falls. */
  qinglongZhi: string
  /** Begins with the four characters of the method. */
  methodLabel: string
  aiSummary: string
  dateLabel: string
  lunarLabel: string
  jieqiLabel: string
  pillars: PillarTexts
  kongWang: PillarTexts
  center: { gans: string[] }
  /** The outer palaces by number. */
  palaces: Record<number, FeigongPalace>
  verdicts: Verdict[]
}

export const goodDoors = ['开门', '休门', '生门']
