export interface Coloured {
  color: string
  /** A light ground for `color`. */
  soft: string
}

/** "厥阴风木" in its colours. */
export interface NamedQi extends Coloured {
  name: string
}

export interface WuyunliuqiChart {
  year: number
  ganzhi: string
  suiyun: {
    info: Coloured & { element: string }
    /** 太过 不及 or 平气 */
    stateLabel: string
    /** "赫曦" */
    stateName: string
    trait: string
  }
  sitian: NamedQi
  zaiquan: NamedQi
  combinations: { name: string; meaning: string }[]
  /** Six, in the order of the year. */
  steps: QiStep[]
  summary: string
}

export interface QiStep {
  step: number
  /** "初之气" */
  label: string
  dateRange: string
  isCurrent: boolean
  host: NamedQi & { qi: QiName }
  guest: NamedQi & {
    qi: QiName
    /** "厥阴" */
    yinyang: string
    climate: string
    ailments: string
    principle: string
    favorFoods: string
    diets: { name: string; desc: string }[]
  }
  relation: 'conflict' | 'same' | 'favourable'
  relationText: string
}

export type QiName = '风' | '君火' | '相火' | '湿' | '燥' | '寒'
