import type { StemBranch } from '@/charts/calendar/stemsBranches'

/** A bazi chart as the server casts it. */
export interface ServerBaziChart {
  siZhu: Record<ServerPillarKey, ServerPillar>
  /** The two void branches of the day pillar. */
  kongWang: string
  shenSha: { pillar: string; name: string }[]
  wuXingEnergy: Record<'mu' | 'huo' | 'tu' | 'jin' | 'shui', number>
  qiYun: { desc: string; daYun: ServerLuckCycle[] }
  fenXiTiShi: ServerRelations
  /** Null when the chart follows the clock. */
  taiYangShi: { adjustedHour: number; adjustedMinute: number; desc: string } | null
  shengXiao: string
  lunarDate: string
  taiYuan: ServerPalace
  mingGong: ServerPalace
  shenGong: ServerPalace
  geJu: { name: string }
}

export type ServerPillarKey = 'nian' | 'yue' | 'ri' | 'shi'

export interface ServerPillar extends StemBranch {
  ganShiShen: string
  zhiShiShen: string
  cangGan: { gan: string; shiShen: string }[]
  nayin: string
  xingYun: string
}

export interface ServerPalace extends StemBranch {
  nayin: string
}

export interface ServerLuckCycle {
  startYear: number
  endYear: number
  startAge: number
  tianGan: string
  diZhi: string
  ganShiShen: string
  zhiShiShen: string
  liuNian: ServerFlowYear[]
}

export interface ServerFlowYear {
  year: number
  ganZhi: string
  ganShiShen: string
  zhiShiShen: string
  age: number
}

/** Lists of texts such as "子午冲". */
export type ServerRelations = Record<
  | 'ganHe'
  | 'sanHe'
  | 'sanHui'
  | 'liuChong'
  | 'liuHe'
  | 'liuHai'
  | 'sanXing'
  | 'ziXing'
  | 'anHe'
  | 'xiangPo'
  | 'anJue',
  string[]
>
