import type { DaliurenChart } from '@/charts/daliuren/daliurenChart'
import type { Verdict } from '@/charts/qimen/verdict'
import type { PalaceBoard } from '@/charts/qimen/yinpanBoard'

/** The twelve houses (十二宫), against the order of the branches. */
export const houseNames = [
  ...['命宫', '财帛', '兄弟', '田宅', '男女', '奴仆'],
  ...['夫妻', '疾厄', '迁移', '官禄', '福德', '相貌'],
]

/** What stands at one branch of the ring around the board. */
export interface ChuanrenRingCell {
  zhi: string
  /** The stem that the branch has in the day's decade, or "". */
  dunGan: string
  jiang: string
  /** The general is the noble. */
  gui: boolean
  kong: boolean
  jianChu: string
  house: string
  ma: boolean
}

/** The answer of the chart engine for one moment cast as qimen and as six-ren. */
export interface ChuanrenChart {
  summary: string
  juInfo: { yuan: string; method: string }
  guirenLabel: string
  yongshen: string
  /** May be empty. */
  nianming: string
  verdicts: Verdict[]
  qimen: PalaceBoard
  liuren: Pick<DaliurenChart, 'lunarText' | 'yuejiang' | 'sizhu' | 'sike' | 'keti' | 'sanchuan'> & {
    /** The branch that the noble stands on. */
    guiren: { zhi: string }
  }
  /** By branch. */
  outer: Record<string, ChuanrenRingCell>
}
