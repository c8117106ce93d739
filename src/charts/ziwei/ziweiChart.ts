export const transformations = ['禄', '权', '科', '忌'] as const
export type Transformation = (typeof transformations)[number]

export interface ZiweiChart {
  clientName: string
  gender: '男' | '女'
  lunarBirth: string
  /** "水二局" */
  wuxingJu: string
  mingzhu: string
  shenzhu: string
  sihuaNote: string
  keyNotes: { label: string; text: string }[]
  /** Twelve, from 寅 onwards: other places name a palace by its index here. */
  palaces: ZiweiPalace[]
}

export interface ZiweiPalace {
  name: string
  ganzhi: string
  majors: ZiweiStar[]
  minors: string[]
  /** The body palace lies here. */
  isShen: boolean
  currentDaxian: boolean
  /** "22-31" */
  daxian: string
  xiaoxian: string
  liunianAges: string
  liunian?: string
  boshi: string
  changsheng: string
  shensha?: string[]
  /** What the palace's own stem transforms, and where that star sits. */
  feihua?: { hua: Transformation; star: string; target: number }[]
  judgment?: string
  gudian?: { star: string; source: string; text: string }[]
}

export interface ZiweiStar {
  name: string
  /** 庙 旺 得 利 平 不 陷, brightest first. */
  bright?: string
  hua?: Transformation
}

/** What the chart engine answers. */
export interface ZiweiAnswer {
  chart: ZiweiChart
  /** The time of birth by the Sun, or the clock's when that was not asked for. */
  adjusted: { hour: number; minute: number }
}
