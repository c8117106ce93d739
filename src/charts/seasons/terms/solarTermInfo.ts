import type { Pentad } from '@/charts/almanac/pentads'
import type { Season } from './seasonPalette'

/** What our editors have written about a term. */
export interface TermEntry {
  name: string
  pinyin: string
  /** The Sun's longitude at which it begins. */
  lon: number
  season: Season
  dateHint: string
  /** Its gist, without a full stop. */
  meaning: string
  customs: string[]
  /** Clauses parted by "；", of which the first can be quoted alone. */
  healthDaily: string
  /** What to eat, and what to eat less of. */
  dietYi: string
  dietJi: string
  foods: string[]
  /** Two couplets: a whole quatrain, or the first half of a longer poem. */
  poem: { title: string; author: string; lines: string[] }
  farming: string
  climate: string
}

export interface SolarTermInfo extends TermEntry {
  /** Its three pentads. */
  sanhou: Pentad[]
}

/** The first piece of advice on daily life, for a sentence of one's own. */
export const quoteDailyCare = ({ healthDaily }: TermEntry) => healthDaily.split(/[；。]/)[0]
