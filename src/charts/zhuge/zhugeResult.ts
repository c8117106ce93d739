export interface ZhugeSign {
  /** The grade; its first character decides the colour. */
  luck: string
  gong: string
  gua: string
  text: string
  /** The paragraphs of the detailed explanation. */
  jie: string[]
}

export interface ZhugeResult {
  input: string
  signNumber: number
  sign: ZhugeSign
  verdict?: string[]
  strokes: number[]
  digits: number[]
}
