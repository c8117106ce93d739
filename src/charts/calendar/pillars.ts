import type { StemBranch } from './stemsBranches'

export const pillarKeys = ['year', 'month', 'day', 'hour'] as const
export type PillarKey = (typeof pillarKeys)[number]

export const pillarNames = { year: '年柱', month: '月柱', day: '日柱', hour: '时柱' }

export type FourStemBranches = Record<PillarKey, StemBranch>

/** { 年柱: '丙午', … } */
export const namePillars = (pillars: FourStemBranches) =>
  Object.fromEntries(pillarKeys.map((key) => [pillarNames[key], pillars[key].gan + pillars[key].zhi]))
