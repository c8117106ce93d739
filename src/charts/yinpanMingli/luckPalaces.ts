import type { StemBranch } from '@/charts/calendar/stemsBranches'
import { yearStemBranch } from '@/charts/qimen/dates'
import { palacesOfBranch } from '@/charts/qimen/palaces'
import { palacesOfStem, toYinpanBoardPalaces, type YinpanBoard } from '@/charts/qimen/yinpanBoard'
import type { YinpanMingliResult } from './yinpanMingliResult'

/** Where the stem and the branch of a cycle or a year fall on the board. */
export const findLuckPalaces = (board: YinpanBoard, { gan, zhi }: StemBranch) =>
  [...new Set([...palacesOfStem(toYinpanBoardPalaces(board), gan), ...palacesOfBranch(zhi)])].sort()

/** For LuckTables, with ages as they are counted from one. */
export const readMingliLuck = ({ daYun = [], liuNian = [] }: Partial<YinpanMingliResult['bazi']> = {}) => ({
  cycles: daYun.map((cycle) => ({
    ...cycle,
    years: Array.from({ length: 10 }, (_, i) => ({
      year: cycle.year + i,
      ...yearStemBranch(cycle.year + i),
    })),
  })),
  years: liuNian.map((year) => ({ ...year, age: year.age + 1 })),
})
