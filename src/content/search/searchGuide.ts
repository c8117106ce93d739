import { path } from '@/core/server/path'
import { getJson, postJsonSilent } from '@/core/server/requestClient'

/** Something published that answers a question. */
export interface GuideCard {
  type: string
  id: string
  title: string
  subtitle?: string
  cover?: string
  /** Yuan; only of what can be bought. */
  price?: number
  /** Its page. Ask `isAllowedGuideLink` before opening it. */
  target: string
}

const guidePages =
  /^\/pkg-((classics|course|video)\/detail\/index|circle\/(articles|circles)\/detail|mall\/product\/detail)\?id=[^&#]+$/

/** The page of a classic, article, circle, course, film or product, with one id and nothing else. */
export const isAllowedGuideLink = (target: string): boolean => guidePages.test(target)

export const fetchSearchGuide = (question: string) =>
  getJson<{ cards?: GuideCard[] }>(path`/search/guide?q=${question}&topK=4`)

/** Refused for a visitor, who is not sent to sign in for it. */
export const searchWithAi = (query: string) =>
  postJsonSilent<{ answer?: string; cards?: GuideCard[] }>('/search/ai', { query })
