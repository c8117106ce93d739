import type { Verdict } from '@/charts/qimen/verdict'
import type { PalaceBoard } from '@/charts/qimen/yinpanBoard'

/** The answer of the chart engine for the facing of a house. */
export interface ShanxiangChart {
  /** "丁山癸向" */
  label: string
  degreeBand: string
  degree: number
  yearGZ: string
  /** The pair that the board is cast for. */
  useGZ: string
  huangquan: { label: string; yaoPalace: number }
  ju: { label: string }
  chart: PalaceBoard
  plainVerdicts: Verdict[]
}
