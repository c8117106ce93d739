import type { ReportPillar } from './chartReport'

// The boards as a report draws them. The server leaves out what is empty.

/** How the engine has set the chart up. */
export type Provenance = { label: string; value: string }[]

export interface ChartViewPillar extends ReportPillar {
  cangGan?: { gan: string; shiShen: string }[]
  nayin?: string
  xingYun?: string
  isDay: boolean
}

export interface BaziChartView {
  pillars?: ChartViewPillar[]
  wuXingEnergy?: { name: string; value: number }[]
  geJu?: { yongShen?: string; xiShen?: string; jiShen?: string }
  provenance?: Provenance
  daYun?: {
    ganZhi: string
    ganShiShen: string
    startAge: number
    endAge: number
    startYear: number
    current: boolean
  }[]
  relations?: { label: string; items: string[] }[]
  /** The type "ji" is a lucky star. */
  shenSha?: { name: string; pillar: string; type: string }[]
}

export interface DaliurenChartView {
  /** The first lesson first. */
  siKe?: { label: string; shang: string; xia: string }[]
  sanChuan?: {
    label: string
    zhi: string
    dunGan?: string
    liuQin?: string
    tianJiang: string
    isKong: boolean
  }[]
  keti?: { name: string }[]
  pan?: { zhi: string; tianJiang: string; tianPan: string; dunGan?: string; isKong: boolean }[]
  provenance?: Provenance
}

export interface ZiweiViewPalace {
  zhi: string
  gan: string
  name: string
  main?: string[]
  assist?: string[]
  sisha?: string[]
  daXian?: string
  isMing: boolean
  isShen: boolean
  inSanFang: boolean
}

export interface ZiweiChartView {
  wuXingJu: string
  mingGongZhi?: string
  shenGong?: string
  /** Four rows of four; a cell without a branch is part of the centre. */
  grid?: (ZiweiViewPalace | { zhi?: undefined })[]
  siHua?: { label: string; gong: string }[]
  geShi?: string[]
  provenance?: Provenance
}

export interface QimenChartView {
  ju: string
  yuan?: string
  grid?: {
    palace: number
    gua: string
    dir: string
    shen: string
    star: string
    men: string
    tianPan: string
    diPan: string
    anGan?: string
    isZhifu: boolean
    isZhishi: boolean
  }[]
  provenance?: Provenance
}

export interface MeihuaChartView {
  hexes?: {
    label: string
    name: string
    /** Bottom line first; true is yang. */
    lines: boolean[]
    /** 1 to 6 from the bottom. */
    movingYao?: number
    upperName: string
    lowerName: string
    highlight: boolean
  }[]
  tiyong?: Record<
    'tiName' | 'tiWx' | 'yongName' | 'yongWx' | 'relation' | 'tiPosition' | 'relationHint',
    string
  >
  provenance?: Provenance
}

export interface LiuyaoChartView {
  benName: string
  bianName: string
  isStatic: boolean
  palace: string
  palaceWuXing: string
  guashen?: string
  /** In the order in which they are drawn. */
  lines?: {
    position: number
    posName: string
    liushen: string
    liuqin: string
    najia: string
    yang: boolean
    moving: boolean
    movingMark: string
    shiying: string
    bianLiuqin: string
    bianNajia: string
    fushen?: string
  }[]
  keyNotes?: { label: string; text: string }[]
  provenance?: Provenance
}
