import type { Parameters } from '@server/charts/engines/parameters'
import type { Subject } from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import type { ReportFacts, ReportType } from '@/charts/reports/chartReport'
import type { Provenance } from '@/charts/reports/chartViews'

/** What has no ground on this board is given as false, and left out. */
export type Maybe<T> = T | false | '' | undefined

/** A passage of the library. Its words are looked up there, so that no writer can misquote. */
export interface Citation {
  /** How the passage's source begins, such as "滴天髓". */
  source: string
  /** Some of its words, or its place in the chapter. */
  at: string | number
  matchedOn: string[]
}

export interface Chapter {
  title: string
  /** Questions about this are answered from here. */
  about?: Subject | 'nature' | 'timing' | 'place' | 'advice'
  points: Maybe<string>[]
  claims: Maybe<Claim>[]
  /** The school's rule that the chapter follows, in our own words, and what on the board calls for it. */
  teaching?: [rule: string, ...matchedOn: string[]]
  cites?: Maybe<Citation>[]
  /** What a reader may well ask next, and the answer for this chart. */
  asks?: [question: string, answer: string][]
}

/** Something on which the schools differ, and how this report decides it. */
export interface Debate {
  topic: string
  verdict: string
  reason: string
  agreed: string
  others: Maybe<[who: string, view: string]>[]
}

/** All that a writer has to say of one chart. */
export interface Reading {
  school: string
  summary: string
  provenance: Provenance
  /** The board in words, a line for each part. */
  details: string[]
  debate: Debate
  chapters: Maybe<Chapter>[]
  /** What this kind of chart cannot tell. */
  limits: string
  facts?: ReportFacts
  /** The board for the report's page, less its provenance. */
  view?: object
}

export interface Commission<Chart> {
  chart: Chart
  /** What the chart was cast from. */
  body: Parameters
  reportType: ReportType
  /** The year in which it is written. */
  year: number
}

export type Writer<Chart> = (commission: Commission<Chart>) => Reading

export const present = <T>(items: Maybe<T>[] = []) => items.filter((item): item is T => Boolean(item))

/** What a chapter says first, in plain words before their ground. */
export const sumUp = (title: string, [[ground, says]]: Claim[]) => `${title}：${says}（${ground}）。`

/** A saying of another table as part of a claim. */
export const unstop = (text: string) => text.replace(/。$/, '')

export const toProvenance = (rows: Record<string, Maybe<string>>): Provenance =>
  Object.entries(rows).flatMap(([label, value]) => (value ? [{ label, value }] : []))
