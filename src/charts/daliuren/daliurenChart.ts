import { monthGeneralLabels } from '@/charts/calendar/monthGenerals'
import type { FourStemBranches } from '@/charts/calendar/pillars'
import type { CalendarDate, WallClock } from '@/charts/calendar/wallClock'

/** By branch. */
export const monthGeneralNames: Partial<Record<string, string>> = Object.fromEntries(
  monthGeneralLabels.map((label) => [label[2], label.slice(0, 2)]),
)

/** The parameters of a cast. */
export interface DaliurenQuery extends CalendarDate, Pick<WallClock, 'hour' | 'minute'> {
  matter: string
  /** 0 for none */
  birthYear: number
  gender: '男' | '女'
  /** Whether the month general changes with the month or with the middle term. */
  jiangMethod: 'jiaojie' | 'zhongqi'
  guirenMethod: 'standard' | 'alt'
  guishenType: 'auto' | 'day' | 'night'
  shehaiType: 'mengzhongji' | 'shenqian'
}

export interface DaliurenLesson {
  shang: string
  xia: string
  /** The hidden stem, or "". */
  dun: string
  kong: boolean
  /** The heavenly general, by one character. */
  jiang: string
}

export interface DaliurenTransmission {
  zhi: string
  /** 父母 兄弟 子孙 妻财 官鬼 */
  qin: string
  dun: string
  kong: boolean
  jiang: string
}

/** The answer of the chart engine. */
export interface DaliurenChart {
  /** The moment of the chart, steps included. */
  date: WallClock
  lunarText: string
  jieqiText: string
  sizhu: FourStemBranches
  yuejiang: { zhi: string; name: string }
  /** The two void branches. */
  kongwang: string
  /** Present when the asker's year of birth is known. */
  ming?: { nianming: string; xuSui: number; xingnian: string }
  guiren: { zhi: string; isDay: boolean; shun: boolean }
  sanchuan: DaliurenTransmission[]
  sike: DaliurenLesson[]
  /** By branch of the earth plate. */
  tianPan: Record<string, string>
  dunPan: Record<string, string>
  jiangPan: Record<string, string>
  keti: string[]
  quKeNote: string
}
