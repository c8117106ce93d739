/** People have written these lives, no machine has. */
export const caseDisclaimer = '案例由平台与同好整理，仅供传统文化研习参考，不构成任何预测或建议。'

export const caseAspects = [
  { key: 'career', label: '事业', hint: '职业、成败、起落' },
  { key: 'marriage', label: '婚姻', hint: '婚恋、离合' },
  { key: 'wealth', label: '财运', hint: '财富、得失' },
  { key: 'health', label: '健康', hint: '体质、病灾' },
  { key: 'family', label: '六亲', hint: '父母、子女、兄弟' },
  { key: 'character', label: '性格', hint: '禀性、行事' },
] as const

export type CaseAspect = (typeof caseAspects)[number]

/** A guess or a recorded life: a text for each aspect that something is said of. */
export type AspectTexts = Partial<Record<CaseAspect['key'], string>>

export const countAspects = (texts: AspectTexts) => caseAspects.filter(({ key }) => texts[key]?.trim()).length

export const caseMethods = [
  { key: 'ALL', label: '综合档案', short: '综合', desc: '同一经历，多种术式交叉印证' },
  { key: 'BAZI', label: '八字视角', short: '八字', desc: '以四柱、十神与行运观察' },
  { key: 'ZIWEI', label: '紫微视角', short: '紫微', desc: '以十二宫、星曜与四化观察' },
  { key: 'MINGLI', label: '命理研习', short: '命理', desc: '围绕真实人生经历综合复盘' },
] as const

/** The method of a code, in whatever case it is written. */
export const findCaseMethod = (code = '') => caseMethods.find(({ key }) => key === code.toUpperCase())

export const caseViewLabel = (view: string) => findCaseMethod(view)?.label ?? '八字视角'

export const caseSourceLabels: Partial<Record<string, string>> = {
  CELEBRITY: '名人',
  CLASSIC: '古籍',
  CURATED: '平台整理',
  USER: '同好投稿',
}

/** Each a stem and a branch. */
export interface CaseChart {
  yearPillar: string
  monthPillar: string
  dayPillar: string
  hourPillar: string
}

export const pillarNames = ['年', '月', '日', '时']

export const listPillars = (chart: CaseChart) => [
  chart.yearPillar,
  chart.monthPillar,
  chart.dayPillar,
  chart.hourPillar,
]

export const joinPillars = (chart: CaseChart) => listPillars(chart).join(' ')

export const toCaseChart = ([yearPillar, monthPillar, dayPillar, hourPillar]: string[]): CaseChart => ({
  yearPillar,
  monthPillar,
  dayPillar,
  hourPillar,
})

/** By the solar calendar. */
export interface CaseBirth {
  birthYear: number
  birthMonth: number
  birthDay: number
  birthHour: number
}

/** A life without its name. What became of it is not part of this record. */
export interface BaziCase extends CaseChart, Partial<Omit<CaseBirth, 'birthHour'>> {
  id: string
  title: string
  isPremium: boolean
  source: string
  gender: string
  era?: string
  attemptCount: number
  availableMethods: string[]
  birthHour?: number | null
}

/** "女命 · 1970 年代生" */
export const describeSubject = ({ gender, era }: Pick<BaziCase, 'gender' | 'era'>) =>
  [gender === 'female' ? '女命' : '男命', era].filter(Boolean).join(' · ')

export interface CaseEvent {
  year: number
  ganzhi?: string
  event: string
}

export interface CaseAnswer {
  life: AspectTexts
  events: CaseEvent[]
  commentary?: string
  commentarySrc?: string
  /** As the server has locked it. */
  myGuess: AspectTexts
}

/** Somebody's practice on one case. */
export interface CaseAttempt {
  guess: AspectTexts
  /** 0 to 6 */
  selfScore?: number
  /** Once it has been revealed. */
  answer?: CaseAnswer
}
