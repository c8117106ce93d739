import { pairAt, type StemBranch } from '@/charts/calendar/stemsBranches'

export const yearStemBranch = (year: number): StemBranch =>
  Number.isInteger(year) ? pairAt(year - 4) : { gan: '甲', zhi: '子' }
