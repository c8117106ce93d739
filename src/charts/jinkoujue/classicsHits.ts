import type { JinkoujueChart } from './jinkoujueChart'
import type { JinkoujueClassicsCategory, JinkoujueClassicsEntry } from './jinkoujueClassics'

/** The names of a chart's moves, lesson types and spirits. */
export const collectJinkoujueFeatures = ({ dongYao, keTi, shenSha }: JinkoujueChart) =>
  new Set([...[...dongYao, ...keTi].map(({ name }) => name), ...Object.values(shenSha).flat()])

export const isClassicsEntryHit = ({ matchKey }: JinkoujueClassicsEntry, features: Set<string>) =>
  matchKey !== undefined && features.has(matchKey)

export const isClassicsCategoryHit = ({ entries }: JinkoujueClassicsCategory, features: Set<string>) =>
  entries.some((entry) => isClassicsEntryHit(entry, features))
