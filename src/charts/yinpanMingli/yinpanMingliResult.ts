import type { YinpanBoard } from '@/charts/qimen/yinpanBoard'

/** The answer of the chart engine for a destiny qimen chart. */
export interface YinpanMingliResult {
  qimen: YinpanBoard
  bazi: { daYun: LuckPillar[]; liuNian: FlowYear[] }
}

export interface LuckPillar {
  /** The first of its ten years. */
  year: number
  gan: string
  zhi: string
  shiShen: string
  shiShenZhi: string
  active: boolean
}

export interface FlowYear extends LuckPillar {
  /** Full years; the person is called one year older. */
  age: number
}
