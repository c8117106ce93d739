export interface LiuyaoGuaPick {
  benUp: string
  benDown: string
  bianUp: string
  bianDown: string
}

/** One cast: the query of the reading, part of every record and, less the matter, the body of the engine call. */
export interface LiuyaoParams {
  matter?: string
  methodKey: string
  year: number
  month: number
  day: number
  hour: number
  minute: number
  /** Six values from 6 to 9 joined by ",", the bottom line first. */
  coins?: string
  numberInput?: string
  guaPick?: LiuyaoGuaPick
}

export interface LiuyaoLine {
  /** 1 to 6, 1 the bottom line. */
  position: number
  liushen: string
  benGan: string
  benLiuqin: string
  /** The hidden spirit, or empty. */
  fushen: string
  /** "yang" or "yin" */
  benYao: string
  movingMark: string
  /** "世", "应" or empty. */
  shiying: string
  bianYao: string
  bianGan: string
  bianLiuqin: string
  guashenNote: string
  judgment: string
}

export interface LabelledText {
  label: string
  text: string
}

export interface LiuyaoChart {
  ganzhi: { year: string; month: string; day: string; hour: string }
  kongwang: { day: string; month: string }
  lunar: { text: string }
  chart: {
    benName: string
    bianName: string
    benShort: string
    bianShort: string
    benTag: string
    bianTag: string
    palace: string
    seqLabel: string
    guashen: string
    shensha: string[]
    lines: LiuyaoLine[]
  }
  keyNotes: LabelledText[]
  jieGua: { title: string; sections: LabelledText[] }
  guaci: { name: string; text: string[] }[]
}
