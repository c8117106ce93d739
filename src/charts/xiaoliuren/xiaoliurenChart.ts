export interface XiaoliurenPalace {
  name: string
  /** Its beast. */
  liushen: string
  star: string
  starKong: boolean
  gan: string
  zhi: string
  /** Its kin. */
  qin: string
  markers: string[]
}

/** Palaces are named by their place in `xiaoliurenPalaceNames`. */
export interface XiaoliurenChart {
  monthPalace: number
  dayPalace: number
  hourPalace: number
  palaces: XiaoliurenPalace[]
}
