/** What a cast is made from: the query of the reading, the body of the engine call and part of every record. */
export interface MeihuaCastParams {
  matter: string
  year: number
  month: number
  day: number
  hour: number
  minute: number
  /** "time", "manual", "number1", "number2" or "auto" */
  mode: string
  /** As typed, for the number methods. */
  numbers?: string
  /** "1" adds the hour to the moving line. */
  plusHour?: string
  /** Set by hand or drawn by the form. Six characters, the top line first: "1" is yang, "0" is yin. */
  yaos?: string
  /** The moving line's place in `yaos`, "0" to "5". */
  moving?: string
}

export interface MeihuaHexagram {
  name: string
  palace: string
  /** Bottom line first; true is yang. */
  lines: boolean[]
  upper: number
  lower: number
}

export interface MeihuaTiYong {
  /** A key of `tiyongVerdicts`. */
  relation: string
  movingInLower: boolean
  tiName: string
  tiWx: string
  yongName: string
  yongWx: string
}

export interface MeihuaChart {
  ben: MeihuaHexagram
  /** 1 to 6 from the bottom; 0 for none. */
  moving: number
  hu: MeihuaHexagram
  bian: MeihuaHexagram
  cuo: MeihuaHexagram
  zong: MeihuaHexagram
  tiyong: MeihuaTiYong
  ceShu: number
  formula: string
}
