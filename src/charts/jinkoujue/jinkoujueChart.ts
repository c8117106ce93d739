import type { WallClock } from '@/charts/calendar/wallClock'

/** The parameters of a cast. */
export interface JinkoujueParams extends WallClock {
  topic: string
  /** How the ground branch is found. */
  dm: 'manual' | 'number' | 'random'
  /** The ground branch, unless a number tells it. */
  dz?: string
  dn?: number
  /** Whether the month general changes with the month or with the middle term. */
  jm: 'jie' | 'zhong'
  /** 甲戊庚牛羊 or 甲羊戊庚牛 */
  gs: 'A' | 'B'
  gt: 'auto' | 'day' | 'night'
}

/** What a saved record calls the fields that have a short name in the address and for the engine. */
export const jinkoujueRecordNames = {
  topic: 'matter',
  dm: 'difenMethod',
  dz: 'difenZhi',
  dn: 'difenNumber',
  jm: 'jiangMethod',
  gs: 'guirenSchool',
  gt: 'guiType',
} satisfies Record<Exclude<keyof JinkoujueParams, keyof WallClock>, string>

export const jinkoujueRoles = ['人元', '贵神', '将神', '地分'] as const
export type JinkoujueRole = (typeof jinkoujueRoles)[number]

export interface JinkoujuePosition {
  role: JinkoujueRole
  /** The stem of 人元, a branch in the others. */
  char: string
  gan?: string
  starName?: string
  wuxing: string
  yinyang: string
  /** 旺 相 休 囚 or 死, by the month */
  wangShuai: string
  /** The line that the lesson is read by. */
  isYong: boolean
  isXunKong: boolean
  isSiDaKong: boolean
}

export interface JinkoujueLessonType {
  name: string
  desc: string
  luck: 'auspicious' | 'inauspicious' | 'neutral'
}

/** The answer of the chart engine. */
export interface JinkoujueChart {
  topic: string
  dateLabel: string
  lunarLabel: string
  jieqiRange: string
  pillars: { year: string; month: string; day: string; time: string }
  yuejiang: { zhi: string; name: string; method: string }
  difen: { zhi: string; method: string }
  xunKong: string[]
  /** The element that the decade lacks (四大空亡), or "". */
  siDaKong: string
  positions: JinkoujuePosition[]
  dongYao: { name: string; positions: string }[]
  summary: string[]
  shenSha: Record<JinkoujueRole, string[]>
  keTi: JinkoujueLessonType[]
  yongRole: JinkoujueRole
}
