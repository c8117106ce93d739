/** One cast: the query of the result page and part of every record. The engine gets all of it but `ts`. */
export interface XiaochengtuParams {
  topic: string
  year: number
  month: number
  day: number
  hour: number
  minute: number
  /** The key of the method. */
  m: string
  /** The key of the central palace's mode. */
  zg: string
  /** When it was submitted; it tells the casts apart. */
  ts?: number
  /** Upper and lower trigram, 1 to 8. */
  u?: number
  l?: number
  /** The moving line, 1 to 6 from the bottom. */
  dong?: number
  n1?: number
  n2?: number
  n3?: number
  /** Six characters, the bottom line first: "1" is yang, "0" is yin. */
  lines?: string
}

export interface XiaochengtuHexagram {
  name: string
  /** Bottom line first; true is yang. */
  lines: boolean[]
  /** Trigram names. */
  upper: string
  lower: string
}

export interface XiaochengtuPalace {
  /** 1 to 9, 5 being the centre. */
  luoshu: number
  tianGua: string
  tianRising: boolean
  diGua: string
  diRising: boolean
  source: string
  numbers: string
  guaci: string
  xiantianGong: string
  dizhi: string
  hexName: string
  pattern: string
}

type OfPillars = Record<'year' | 'month' | 'day' | 'time', string>

export interface XiaochengtuChart {
  topic: string
  methodLabel: string
  zhonggongLabel: string
  dateLabel: string
  lunarLabel: string
  jieqiRange: string
  pillars: OfPillars
  kongWang: OfPillars
  shenSha: { name: string; zhi: string }[]
  benGua: XiaochengtuHexagram
  bianGua: XiaochengtuHexagram
  dongYao: number
  /** In the order of the grid: south-east first, north-west last. */
  palaces: XiaochengtuPalace[]
  castDetail: string[]
  summary: string[]
}
