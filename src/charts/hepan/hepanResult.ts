import type { StemBranch } from '@/charts/calendar/stemsBranches'

export interface HepanResult {
  /** 0 to 100, as all scores. */
  totalScore: number
  totalBrief: string
  totalJudgment: string
  personA: HepanPersonChart
  personB: HepanPersonChart
  pillarLinks: { label: string; luck: 'good' | 'bad' }[]
  aspects: HepanAspect[]
  highlights: HepanQuote[]
  risks: HepanQuote[]
  gudianRefs: { source: string; quote: string; note: string }[]
  advice: string[]
}

export interface HepanPersonChart {
  name: string
  zodiac: string
  /** "甲木" */
  dayMaster: string
  birthLunar: string
  /** Year, month, day and hour. */
  pillars: StemBranch[]
  /** Percentages of 金, 木, 水, 火 and 土. */
  wuxing: number[]
}

export interface HepanAspect {
  key: string
  label: string
  score: number
  brief: string
  judgment: string
  gudian: { source: string; text: string }
}

export interface HepanQuote {
  text: string
  /** A book, or "". */
  source: string
  quote: string
}
