export interface NameQuote {
  source: string
  quote: string
}

export interface NameChar {
  char: string
  pinyin: string
  wuxing: string
  /** Of the traditional form. */
  strokes: number
}

export interface NameScores {
  yin: number
  xing: number
  yi: number
  li: number
}

export interface NameCandidate {
  id: string
  /** The full name, family name first. */
  chars: NameChar[]
  score: number
  subScores: NameScores
  brief: string
  poem?: NameQuote
  duplicate: 'low' | 'mid' | 'high'
}

export const fullNameOf = ({ chars }: NameCandidate) => chars.map(({ char }) => char).join('')

/** A name can have so many points, a quarter of them from each of `scoreNames`. */
export const fullScore = 120

export const scoreNames: Record<keyof NameScores, string> = {
  yin: '音律',
  xing: '字形',
  yi: '字义',
  li: '数理',
}

export interface NamingPillar {
  label: string
  shishen: string
  gan: string
  zhi: string
  ganWuxing: string
  zhiWuxing: string
  canggan: string
  nayin: string
}

export interface NamingProfile {
  gender: string
  shengxiao: string
  xingzuo: string
  birthText: string
  pillars: NamingPillar[]
  trueSolarText: string
  wuxingRatio: { name: string; pct: number }[]
  xiyongNote: string
  xiyong: string[]
  xiyongSource: NameQuote
}

export interface NamingAnswer {
  profile: NamingProfile
  candidates: NameCandidate[]
}

export interface FiveGridEntry {
  value: number
  wuxing: string
  luck: string
  judgment: string
  gua?: { name: string; note: string; luck: string }
}

export type FiveGrids = Record<'tianGe' | 'renGe' | 'diGe' | 'waiGe' | 'zongGe', FiveGridEntry>

export interface NameDetail {
  candidate: NameCandidate
  baziFit: { note: string } & Partial<NameQuote>
  yinlv: { tonePattern: string; note: string; homophone: string }
  zixing: { note: string }
  charExplains: {
    char: string
    pinyin: string
    traditional: string
    wuxing: string
    meaning: string
    poems: NameQuote[]
  }[]
  sancaiWuge: FiveGrids & {
    /** The elements of heaven, person and earth. */
    sancai: string
    sancaiLuck: string
    sancaiNote: string
    sancaiFortunes: { label: string; text: string; luck: string }[]
  }
  /** Lines from the bottom up; true is an unbroken line. */
  mingGua: { name: string; poem: string[]; note: string; lines: boolean[] }
  shengxiao: { luck: string; note: string }
  duplicateNote: string
  complianceNote: string
}

export interface NameAnalysisAnswer {
  birth?: { shengxiao: string; lunarDate: string }
  detail: NameDetail
}
