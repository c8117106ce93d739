import type { PageLoader } from '@/platform/pageStack/stack'
import type { PagePath } from './pageRegistry'

/** How a page is seen with real content: by the journey over all pages, and by `npm run shot`. */
export interface PageExample {
  /** Such as "id=5001": a record that the stand-in server has from the start. */
  query?: string
  /** The phone number of who visits, or "guest". Without it: the ordinary reader. */
  visitor?: string
  platform?: 'ios'
  /** For a page that only leads on: where it ends. */
  leadsTo?: PagePath
}

export interface BuiltPage {
  load: PageLoader
  example: PageExample
}

/** The pages that an area has built. Its `pages.ts` exports them as `pages`. */
export type PageTable = Partial<Record<PagePath, BuiltPage>>

export const page = (load: PageLoader, example: PageExample = {}): BuiltPage => ({ load, example })

/** The table of an area that is divided by subject, from the tables of its subjects. */
export const joinTables = (tables: Record<string, PageTable>): PageTable =>
  Object.assign({}, ...Object.values(tables))
