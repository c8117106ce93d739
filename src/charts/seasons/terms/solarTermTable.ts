import { pentadsByTerm } from '@/charts/almanac/pentads'
import { autumnTerms } from './autumn'
import type { SolarTermInfo } from './solarTermInfo'
import { springTerms } from './spring'
import { summerTerms } from './summer'
import { winterTerms } from './winter'

/** The books name one pentad in two ways; the almanac has the other. */
const pentadNames: Partial<Record<string, string>> = { 白露降: '白露生' }

/** From 立春, while the calendar's `solarTermNames` begin with 小寒: look a term up by its name, never by its place. */
export const solarTermTable: SolarTermInfo[] = [
  ...springTerms,
  ...summerTerms,
  ...autumnTerms,
  ...winterTerms,
].map((term) => ({
  ...term,
  sanhou: pentadsByTerm[term.name].map(({ name, desc }) => ({ name: pentadNames[name] ?? name, desc })),
}))

export const findSolarTerm = (name: string) => solarTermTable.find((term) => term.name === name)

const stepFrom = (name: string, steps: number) =>
  solarTermTable[(solarTermTable.findIndex((term) => term.name === name) + steps) % 24]

export const previousSolarTerm = (name: string) => stepFrom(name, 23)
export const nextSolarTerm = (name: string) => stepFrom(name, 1)
